/*
 * Runs the loading screen of a theme from the first picture to the fade-out. The constructor
 * builds the looks, starts a timer and then either downloads the required packs or goes straight
 * to preload, which reports through setPercentage and calls loaded_ at the end. Each rise of the
 * bar starts the timer anew; when it runs out, or the quit button is clicked, toLobby asks for the
 * way back. toLobby and finishLoading both set isDestroying_, after which download callbacks and
 * resizes are ignored.
 */
#include "src/SlotGameTheme/Common/BaseSlotLoadingView.h"

#include "engine/draw/RenderTarget.h"
#include "engine/io/Files.h"
#include "engine/scene/Screen.h"
#include "engine/widgets/Button.h"
#include "platform/Device.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/ScreenControl.h"
#include "src/Common/ThemeIds.h"
#include "src/Config/ClientRecord.h"
#include "src/Config/ThemeList.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/User.h"
#include "src/Ports/HeaderFooter.h"
#include "src/Ports/Theme.h"
#include "src/SlotGameTheme/core/SlotDataManager.h"
#include "src/SlotGameTheme/core/SlotUIManager.h"
#include "src/UI/BackKey.h"
#include "src/UI/Banner.h"
#include "src/UI/Popup/OnScreen.h"

namespace {

constexpr Vec2 pos_bar{0, -520};
constexpr const char* kPictures = "theme_loading_image/loading2_com/";
constexpr const char* kChecking = "Checking Game Resource.";
constexpr double kDownloadShare = 0.3; // of the bar, when there is something to download
constexpr int kWaiting = 1;            // tag of an action

const ClassRegistry::Entry baseSlotLoadingViewEntry("SlotGameTheme/Common/BaseSlotLoadingView",
                                                    [](const Value&, const Once<>& loaded) {
                                                        return std::make_shared<BaseSlotLoadingView>(loaded);
                                                    });

/// Fills what is higher than the picture.
float loadingScale()
{
    constexpr float kPictureHeight = 1560;
    float shrink = ScreenControl::SHRINKSCALE_H();
    // A shrink factor below 1 is used as it is. Otherwise the picture grows with the screen but
    // never gets smaller: a height of 1716 gives 1716 / 1560 = 1.1, a height of 1400 gives 1.
    return shrink < 1 ? shrink : std::max(1.f, Screen::height() / kPictureHeight);
}

/// What a camera in the display takes from the upper corners.
float cutOut()
{
    const Device::Profile& device = Device::shared().profile();
    // The island is tested first, so a device that reports both counts 90 and not 60.
    return device.hasDynamicIsland ? 90.f : device.hasNotch ? 60.f : 0.f;
}

// Draws the picture into a target of its size times `share`. The drawing is left to onNew, so the
// function keeps the source alive; the target is held as a bare pointer, because a shared one
// would make the copy own itself and never be freed.
std::shared_ptr<Sprite> scaledCopy(const std::shared_ptr<Sprite>& picture, float share)
{
    auto copy = std::make_shared<RenderTarget>(Size{picture->width() * share, picture->height() * share});
    copy->onNew = [target = copy.get(), picture, share] {
        picture->setScale(share);
        picture->setPosition(target->width() / 2, target->height() / 2);
        target->render(*picture);
    };
    return copy;
}

/// The picture's colours without its lines. Each step averages or smooths the pixels of the one before.
std::shared_ptr<Sprite> blurredCopy(const std::string& file)
{
    auto copy = std::make_shared<Sprite>(file);
    // A width of 1024 goes to 256, 64 and 16, then back up to 32, 64 and 128. The result has an
    // eighth of the picture's size, which fit() makes up for when it stretches the copy.
    for (float share : {0.25f, 0.25f, 0.25f, 2.f, 2.f, 2.f}) copy = scaledCopy(copy, share);
    return copy;
}

/// The picture, which fades out at both sides.
std::shared_ptr<Sprite> softCopy(const std::string& file)
{
    // 40 strips of 3 make a border of 120 on each side.
    constexpr int kSteps = 40;
    constexpr float kStep = 3;
    auto picture = std::make_shared<Sprite>(file);
    auto brush = std::make_shared<Sprite>("commonpics/common_black.png");
    brush->setSize({kStep, picture->height()});
    brush->setBlend(Canvas::Blend::Erase);
    auto copy = std::make_shared<RenderTarget>(picture->size());
    copy->onNew = [target = copy.get(), picture, brush] {
        picture->setPosition(target->width() / 2, target->height() / 2);
        target->render(*picture);
        for (int i = 0; i < kSteps; ++i)
            for (float x = (static_cast<float>(i) + 0.5f) * kStep; float side : {x, target->width() - x}) {
                // The strips erase less and less towards the middle: the first, centred at 1.5,
                // has opacity 255, the one at 61.5 has 127 and the last, at 118.5, has 6. Each is
                // drawn a second time, mirrored, for the right side.
                brush->setOpacity(255 * (kSteps - i) / kSteps);
                brush->setPosition(side, target->height() / 2);
                target->render(*brush);
            }
    };
    return copy;
}

// Adds the two fields that all records of this view share, so callers give only what differs.
void record(const Value& fields)
{
    fields.set("pid", PID::enter_theme);
    fields.set("theme_id", SlotDataManager::getInstance().getThemeId());
    send_codeInfo_VL(Splunk_Type::ACTION, fields);
}

Value enteredFrom()
{
    return Ports::Theme::enterFrom().text("unknown");
}

} // namespace

BaseSlotLoadingView::BaseSlotLoadingView(Once<> loaded)
    : loaded_(std::move(loaded)),
      themeBaseid_(std::to_string(SlotDataManager::getInstance().getThemeBaseId())),
      root_(add(std::make_shared<Node>(), 2))
{
    mark("isForbidPause", true);
    OnScreen::on(Layer::Loading, *this);
    Jukebox::stopMusic();
    initLoadingBg();
    initProgressBar();
    initlbProcess();
    // Needs progress_, so it comes after initProgressBar. As 0 is no rise, it does not start the
    // timer; waitForNews() below does.
    setPercentage(0);
    checkAndAddCloseLoadingBtn();
    addLoadingZRVLogo();
    // Gives the pictures and corners their scale and place, so it must follow everything that adds
    // one.
    fit();
    Ports::HeaderFooter::setEnterThemeLoading(true);
    waitForNews();
    checkAndStartThemeDownload();
    EventCenter::registerObjectEvent(
        EVENTNAMES::SYSTEM::SCREEN_RESIZE, [this](const Value&) { fit(); }, *this);
}

// --- Looks ---

std::string BaseSlotLoadingView::pictureOf(int themeBaseId)
{
    std::string base = std::to_string(themeBaseId);
    std::string picture = "theme_loading2/theme" + base + "/loading2_theme" + base;
    // The .png is returned without a test, so callers must check that the file exists.
    return picture + (Files::exists(picture + ".jpg") ? ".jpg" : ".png");
}

void BaseSlotLoadingView::initLoadingBg()
{
    auto& shield = add(std::make_shared<Button>(), -1); // nothing below can be touched
    // fit() does not touch the shield, so it gets a size that reaches well beyond the design from
    // the start.
    shield.setSize({Screen::kDesignHeight * 2, Screen::kDesignHeight * 2});
    Node& black = shield.add(std::make_shared<Sprite>("commonpics/common_black.png"));
    black.setSize(shield.size());
    black.setPosition(shield.width() / 2, shield.height() / 2);

    DownloadController& downloads = DownloadController::getInstance();
    std::string picture = pictureOf(SlotDataManager::getInstance().getThemeBaseId());
    // The choice is made once. If the picture's pack has still to come, this view keeps the common
    // background, with the theme's icon on it if there is one, even when the pack arrives during
    // the loading.
    if (downloads.needDownload(DOWNLOAD_TYPE::THEMELOADING2, themeBaseid_) || !Files::exists(picture)) {
        downloads.download(DOWNLOAD_TYPE::THEMELOADING2, themeBaseid_);
        picture = std::string(kPictures) + "v_loading_bg01_50.png";
        std::string icon = "theme_icon/theme" + themeBaseid_ + "/icon.png";
        if (Files::exists(icon)) root_.add(std::make_shared<Sprite>(icon)).setScale(1.5f);
    }
    // Without a file all three picture handles stay null. They are set together below, which is
    // why fit() tests picture_ alone.
    if (!Files::exists(picture)) return;
    behind_ = add(blurredCopy(picture));
    behind_->setColor({120, 110, 150}); // no second picture
    picture_ = add(std::make_shared<Sprite>(picture));
    softPicture_ = add(softCopy(picture));
}

void BaseSlotLoadingView::initProgressBar()
{
    std::string pictures = kPictures;
    auto& back = root_.add(std::make_shared<Sprite>(pictures + "v_loading_bar02.png"), 1);
    back.setPosition(pos_bar);
    progress_ = root_.add(std::make_shared<ProgressBar>(pictures + "v_loading_bar01.png"), 2);
    progress_->setPosition(pos_bar);
}

/// The dots run to the right of a text that stands still.
void BaseSlotLoadingView::initlbProcess()
{
    constexpr float kAboveBar = 45;
    lbProcess_ = root_.add(std::make_shared<Label>(std::string(kPictures) + "theme_loading_fnt01.fnt"), 2);
    lbProcess_->setText(kChecking);
    lbProcess_->setAlign(HAlign::Left, VAlign::Center);
    lbProcess_->setAnchor(0, 0.5f);
    // The label is anchored at its left edge, and the width is that of kChecking, its first text.
    // If that is 400 wide, the text begins at x = -200 and is centred over the bar.
    lbProcess_->setPosition(pos_bar + Vec2(-lbProcess_->textSize().width / 2, kAboveBar));
    std::vector<Action> cycle;
    for (const char* dots : {"", ".", ". .", ". . ."}) {
        // The delay comes before the text, so kChecking is seen for a third of a second first. One
        // round of four texts takes 4/3 seconds.
        cycle.push_back(delay(1 / 3.0));
        cycle.push_back(call(
            [label = lbProcess_, dots] { label->setText(std::string("Loading Game Resources ") + dots); }));
    }
    lbProcess_->run(forever(sequenceOf(std::move(cycle))));
}

void BaseSlotLoadingView::addCorner(std::shared_ptr<Node> node, float x)
{
    constexpr int kAboveAll = 100;
    // Corners hang on the view and not on root_, because fit() scales them by the shrink factor
    // alone, while root_ may also grow. They have no position until fit() runs.
    corners_.push_back({add(std::move(node), kAboveAll), x});
}

void BaseSlotLoadingView::checkAndAddCloseLoadingBtn()
{
    constexpr int kKnowsTheWay = 2; // level
    int theme = SlotDataManager::getInstance().getThemeId();
    // The button is there from level 2 on, and only for a theme whose id checkThemeID gives back
    // unchanged.
    if (ThemeIds::checkThemeID(theme) != theme || User::getInstance().getLevel() < kKnowsTheWay) return;
    auto button = std::make_shared<Button>();
    button->setName("quit_btn");
    button->mark("sound", "common_press_button_open");
    std::string pressed = "commonImages/activity_close_press.png";
    button->setPictures("commonImages/activity_close.png", pressed, pressed);
    button->onClick([this] { quit(); });
    BackKey::taps(*button);
    addCorner(button, -47.5f);
}

void BaseSlotLoadingView::addLoadingZRVLogo()
{
    if (!SlotDataManager::getInstance().isZRVThemeGame()) return;
    const ThemeEntry* theme = findTheme(static_cast<int>(Value(themeBaseid_).toNumber()));
    // A theme that is not in the list gets the default year of ThemeEntry. If there is no logo for
    // the year, none is shown.
    int year = theme ? theme->year : ThemeEntry{}.year;
    std::string logo = std::string(kPictures) + "loading_zrv_logo_" + std::to_string(year) + ".png";
    if (Files::exists(logo)) addCorner(std::make_shared<Sprite>(logo), 124);
}

void BaseSlotLoadingView::fit()
{
    constexpr float kFromTop = 80;
    // A view that is leaving keeps its last layout.
    if (isDestroying_) return;
    float scale = loadingScale(), shrink = ScreenControl::SHRINKSCALE_H();
    root_.setScale(scale);
    if (picture_) {
        // In a low window it leaves room at both sides, and fades into its own colours there.
        bool isNarrow = picture_->width() * scale < Screen::width();
        for (const auto& whole : {picture_, softPicture_}) whole->setScale(scale);
        picture_->setVisible(!isNarrow);
        softPicture_->setVisible(isNarrow);
        behind_->setVisible(isNarrow);
        // Width and height get factors of their own, since the small copy has to cover the
        // window's width and the shown picture's height. A copy 90 wide in a window of 1000 is
        // stretched about 11 times.
        behind_->setScale(Screen::width() / behind_->width(), picture_->height() * scale / behind_->height());
    }
    for (const Corner& corner : corners_) {
        // With a width of 1000 and a shrink of 0.8, the button at -47.5 stands at 500 - 38 = 462,
        // and the logo at 124 at -500 + 99.2 = -400.8. The distance from the top shrinks too, but
        // the camera's cut-out does not, as it belongs to the display.
        float edge = corner.x < 0 ? Screen::width() / 2 : -Screen::width() / 2;
        corner.node->setScale(shrink);
        corner.node->setPosition(edge + corner.x * shrink,
                                 Screen::height() / 2 - kFromTop * shrink - cutOut());
    }
}

void BaseSlotLoadingView::setPercentage(double percent)
{
    // Compared before beforePercentage_ is raised, so a value that repeats or falls does not
    // restart the timer. With the bar at 30, a call with 10 leaves it there, and the event says 30
    // again.
    if (percent > beforePercentage_) waitForNews();
    beforePercentage_ = std::max(beforePercentage_, std::min(percent, 100.0));
    progress_->setPercentage(beforePercentage_);
    EventCenter::pushEvent(EVENTNAMES::THEME::UPDATE_LOADDING_PROGRESS, {{"percent", beforePercentage_}});
}

// --- Packs that the theme cannot do without ---

void BaseSlotLoadingView::checkAndStartThemeDownload()
{
    DownloadController& downloads = DownloadController::getInstance();
    auto progress = downloads.checkThemeDownloadFinish();
    // With nothing required, or everything here already, the download's share of the bar is
    // skipped.
    if (progress.total == 0 || progress.isFinished) return preload();
    download_ = {progress.total, progress.finished};
    std::string names;
    for (const auto& [res, config] : downloads.getThemeDownloadList()) {
        // Finished packs are left out, as their number went into download_ above. The others are
        // also listed for the record as type and key, in the form `3:101,3:102`.
        if (downloads.checkFileDownloadEnd(res.type, res.key)) continue;
        download_.add(res);
        names += (names.empty() ? "" : ",") + std::to_string(static_cast<int>(res.type)) + ":" + res.key;
    }
    record({{"aid", 106},
            {"current", "theme_force_download_start"},
            {"from", enteredFrom()},
            {"total", download_.total()},
            {"finished", download_.finished()},
            {"resource_list", names}});
    // The downloads can outlast the view, so the callbacks hold a handle that becomes null with
    // it. isDestroying_ covers the time in which the view still exists but is on its way out.
    Handle<BaseSlotLoadingView> self(*this);
    downloads.startThemeDownload(
        [self](const Res& res, double percent, double received, double size) {
            if (!self || self->isDestroying_) return;
            self->download_.set(res, percent, received, size);
            self->updateThemeDownloadProgress();
            self->waitForNews(); // also when it comes a second time and the bar stands still
        },
        [self] {
            if (self && !self->isDestroying_) self->onThemeDownloadFinish();
        });
}

void BaseSlotLoadingView::updateThemeDownloadProgress()
{
    // A download that is half done puts the bar at 0.3 * 50 = 15.
    setPercentage(kDownloadShare * download_.percent());
    std::string text = download_.text();
    if (text.empty()) return;
    // The dots must stop first, or their next step would write over this text within a third of a
    // second. Nothing starts them again.
    lbProcess_->stopAll();
    lbProcess_->setText(text);
    // The left edge is worked out anew for each text, since its width changes with the numbers in
    // it.
    lbProcess_->setPosition(pos_bar.x - lbProcess_->textSize().width / 2, lbProcess_->y());
}

void BaseSlotLoadingView::onThemeDownloadFinish()
{
    // Comes first, so that both the bar and the record below show the final state.
    download_.finish();
    updateThemeDownloadProgress();
    record({{"aid", 107},
            {"current", "theme_force_download_finish"},
            {"from", enteredFrom()},
            {"total", download_.total()},
            {"finished", download_.finished()}});
    preload();
}

void BaseSlotLoadingView::preload()
{
    Jukebox::playMusic("09_game_loading2");
    // The loader's percentage is not shifted by the download's share. After a download that
    // brought the bar to 30, it stands still until the loading has passed 30.
    auto progress = [self = Handle<BaseSlotLoadingView>(*this)](double percent) {
        if (self) self->setPercentage(percent);
    };
    auto loaded = [self = Handle<BaseSlotLoadingView>(*this)] {
        if (self) self->loaded_();
    };
    SlotUIManager::getInstance().resourceLoader().preLoadResAsync(progress, loaded);
}

// --- The end ---

/// Neither packs nor the server's reply come while the line keeps breaking.
void BaseSlotLoadingView::waitForNews()
{
    constexpr double kPatience = 20;
    // The old wait is stopped by its tag before a new one runs, so there is one at a time. If a
    // dialog is open when the 20 seconds are over, another 20 begin.
    stop(kWaiting);
    run(sequence(delay(kPatience), call([this] {
                     // The player reads that the connection is lost, and may try it again.
                     if (OnScreen::isTaken(Layer::Dialog)) return waitForNews();
                     Banner::show("The game could not be loaded. Please try again.");
                     toLobby();
                 })),
        kWaiting);
}

void BaseSlotLoadingView::quit()
{
    // The corners may also hold the logo, so the button is found by its type. It is turned off
    // before the record is sent, so a second click cannot send it again.
    for (const Corner& corner : corners_)
        if (auto* button = dynamic_cast<Button*>(corner.node.get())) button->setTouchable(false);
    record({{"aid", 110}, {"bid", 10}, {"current", "btn_quit_clicked"}, {"from", "lobby"}});
    toLobby();
}

void BaseSlotLoadingView::toLobby()
{
    // The view does not remove itself here but asks by an event. Until it is gone, this flag keeps
    // the download callbacks and resizes away.
    isDestroying_ = true;
    stop(kWaiting);
    Ports::HeaderFooter::setEnterThemeLoading(false);
    EventCenter::pushEvent(EVENTNAMES::THEME::ALLOW_QUIT_THEME, {{"from", "lobby"}});
}

/// Also after an entry that failed.
void BaseSlotLoadingView::onExit()
{
    // Covers a view that is removed before toLobby or the end of finishLoading has cleared the
    // flag.
    Ports::HeaderFooter::setEnterThemeLoading(false);
}

void BaseSlotLoadingView::finishLoading(std::function<void()> callback)
{
    isDestroying_ = true;
    stop(kWaiting);
    Once<> next(callback, callback); // also when the view goes with its scene
    // The callback runs when the view has faded out but is not yet removed. The event and the
    // cleared flag come before it, so it finds the loading marked as over.
    run(sequence(fadeOut(0.5), call([next] {
                     EventCenter::pushEvent(EVENTNAMES::THEME::ENTER_LOADING_HIDE);
                     Ports::HeaderFooter::setEnterThemeLoading(false);
                     next();
                 }),
                 removeSelf()));
}
