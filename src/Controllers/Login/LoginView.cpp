/*
 * Shows the loading bar, then either enters the game or offers ways to sign in. The download side
 * announces its bytes through addTotalByte and reports through updateLoadingPercent; the first
 * report of 100 starts the preload of lobby pictures and calls finishLoading, which picks between
 * entering, the play button and the sign-in buttons. The progress bar and the choices share the
 * foot of the screen, so one is hidden while the other shows. Sign-in itself runs in LoginControl,
 * which comes back through onLoginToGame or through the failed and cancelled events.
 */
#include "src/Controllers/Login/LoginView.h"

#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "engine/io/Store.h"
#include "engine/scene/Screen.h"
#include "src/Common/ClassRegistry.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Controllers/Login/LoginOffers.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/User.h"
#include "src/Network/HttpRequest.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Banner.h"
#include "src/UI/Dialog.h"
#include "src/UI/InfoPages.h"
#include "src/UI/Popup/PopupController.h"

static const auto loginViewEntry = ClassRegistry::entryOf<LoginView>("UI/LoginView");

namespace {

/// While the server is silent the bar creeps towards this, ever slower. The rest belongs to the downloads.
constexpr double kPatience = 20;
constexpr const char* kLobbyPictures[] = {"lobby/nopack/lobby_back.png"};

constexpr const char* kWelcome = "09_game_loading";

/// Whether the build offers the platform, and the player has not bound an account of it yet.
bool canBind(const char* platform)
{
    return *platform && !LoginControl::getInstance().isPlatformAccountBound(platform);
}

} // namespace

LoginView::LoginView()
    : LoadingView("loading/ui/loginView"), progress_(root().need("progress_node")),
      choices_(root().need("bottom_node"))
{
    processBar = Handle<Gauge>(progress_.need<Gauge>("bar"));
    lbProcess = Handle<Label>(progress_.need<Label>("tip"));
    percentLabel_ = Handle<Label>(progress_.need<Label>("percent"));
    bindButtons();
    showProgressView();
    showFetchedBackground();
    fit();
    setUpdating(true);
    EventCenter::registerObjectEvent(
        EVENTNAMES::SYSTEM::SCREEN_RESIZE, [this](const Value&) { fit(); }, *this);
    // signIn disables the buttons. Either event gives them back without waiting for its timer to
    // run out.
    for (const char* event :
         {EVENTNAMES::ACCOUNT_PLATFORM::LOGIN_FAILED, EVENTNAMES::ACCOUNT_PLATFORM::LOGIN_CANCELLED})
        EventCenter::registerObjectEvent(
            event, [this](const Value&) { enableButtons(true); }, *this);
}

void LoginView::onExit()
{
    Jukebox::stopMusic(kWelcome);
}

void LoginView::bindButtons()
{
    const char* store = LoginPlatforms::platformOfStore();
    onClick("root.bottom_node.loading_btn11", InfoPages::openTerms);
    onClick("root.bottom_node.loading_btn13", InfoPages::openPrivacy);
    onClick("root.bottom_node.play_btn", [this] {
        // Remembered for the life of the view, so finishLoading enters directly if the downloads
        // run again.
        hasChosen_ = true;
        LoginOffers::onChoice();
        goOn();
    });
    onClick("root.bottom_node.facebook_node.loadbt_facebook_btn",
            [this] { signIn(ACCOUNT_PLATFORM::FACEBOOK); });
    onClick("root.bottom_node.platform_node.platform_btn", [this, store] { signIn(store); })
        .need<Label>("label")
        .setText("SAVE WITH " + toUpper(LoginPlatforms::titleOf(store)));
    onClick("root.bottom_node.email_node.email_btn", [this] { bindEmail(); });
    // Unlike the play button, this neither sets hasChosen_ nor enters; the refusal is handed to
    // LoginOffers.
    onClick("root.bottom_node.later_btn", [this] {
        choices_.setVisible(false);
        LoginOffers::rejectFacebookLogin();
    });
    onClick("root.account_btn", [this] { showAccount(); });
    onClick("root.help_btn", InfoPages::openHelp);
}

void LoginView::onEnter()
{
    Jukebox::playMusic(kWelcome);
    if (Node* wheel = root().findDeep("wheel")) {
        constexpr double kRound = 60;
        wheel->run(forever(rotateBy(kRound, 360)));
        // The cabins turn against the wheel at the same speed and so stay upright while they go
        // round.
        for (const auto& cabin : wheel->children()) cabin->run(forever(rotateBy(kRound, -360)));
    }
}

/// The server may name a picture for some days. An earlier start has fetched it.
void LoginView::showFetchedBackground()
{
    Store& store = Store::shared();
    auto seconds = [&store](const char* key) { return Value(store.text(key)).toNumber(); };
    std::string address = store.text("login_loading_image");
    // The start belongs to the period, the end does not.
    bool isItsTime = Clock::wall() >= seconds("login_loading_image_start") &&
                     Clock::wall() < seconds("login_loading_image_end");
    // The fetched file is named by the hash of its address, so the address alone finds it. If it
    // is not on the device, the built-in scene stays.
    std::string picture = HttpRequest::hash(address);
    if (address.empty() || !isItsTime || Files::find(picture).empty()) return;
    root().need<Sprite>("loading_back").setPicture(picture);
    root().need("scene").setVisible(false);
}

/// The design is 1470 points high. Lower screens bring the parts closer together.
void LoginView::fit()
{
    constexpr float kFoot = 175, kHead = 95, kRoomy = 1300;
    constexpr float kGround = 330, kAboveFoot = 230; // where the scene's figures stand
    float half = Screen::height() / 2;
    // With the view at the screen's center, heights below count from the middle: -half is the
    // lower edge and half the upper one.
    setPosition(Screen::center());
    progress_.setPosition(0, -half + kFoot);
    choices_.setPosition(0, -half + kFoot);
    for (const char* name : {"account_btn", "help_btn"}) {
        Node& button = root().need(name);
        button.setPosition(button.x(), half - kHead);
    }
    float scale = std::min(1.0f, Screen::height() / kRoomy);
    Node& logo = root().need("load_logo");
    logo.setPosition(0, half * 0.42f);
    logo.setScale(scale);
    Node& scene = root().need("scene");
    // The figures stand kGround below the scene's origin, so this puts their feet kAboveFoot,
    // scaled, above the progress bar. At a height of 1470 the scale is 1 and the result is -735 +
    // 175 + 560 = 0. At 1040 the scale is 0.8 and it is -520 + 175 + 448 = 103.
    scene.setPosition(0, -half + kFoot + (kAboveFoot + kGround) * scale);
    scene.setScale(scale);
}

// --- Progress ---

void LoginView::update(double seconds)
{
    double shown = processBar->getPercentage();
    // Three stages: before any bytes are announced the bar creeps towards kPatience, after that
    // this method leaves it where it is, and at 100 percent it runs to the end.
    double target = percent_ >= 100 ? 100 : totalBytes_ > 0 ? shown : kPatience;
    double speed = percent_ >= 100 ? 12 : 0.8;
    // Each frame covers a share of what is left, so the bar slows down by itself. From 10 towards
    // 20, a frame of 0.1 seconds adds 10 * 0.08 = 0.8. The cap of 1 keeps a long frame from
    // overshooting the target.
    if (target > shown) processBar->setPercentage(shown + (target - shown) * std::min(1.0, seconds * speed));
    percentLabel_->setText(std::to_string(static_cast<int>(processBar->getPercentage() + 0.5)) + "%");
}

/// The downloads begin, perhaps once more.
void LoginView::addTotalByte(double bytes)
{
    totalBytes_ = bytes;
    hasEnded_ = false;
}

void LoginView::updateLoadingPercent(double percent)
{
    percent_ = percent;
    // 100 may be reported repeatedly, but the steps below must run once for each round of
    // downloads; addTotalByte opens the next round.
    if (percent < 100 || hasEnded_) return;
    hasEnded_ = true;
    LoginOffers::onLoadEnd(totalBytes_);
    // Comes before finishLoading, which may enter at once: by then the pictures are counted, and
    // isLobbyResourcePreloadFinished tells that they are still on their way.
    preload();
    finishLoading();
}

void LoginView::finishLoading()
{
    // An earlier choice comes first, so nobody is asked twice. The play button comes before the
    // sign-in buttons, and with neither wanted the game is entered without a touch.
    if (hasChosen_) return enter();
    if (LoginControl::getInstance().isLoadingOverShowLetsPlay())
        return offer({"play_btn", "loading_btn11", "loading_btn13"});
    if (!LoginOffers::isLoadingOverShowLoginBtn()) return enter();
    LoginOffers::resetLastLogin();
    showBtnView();
}

void LoginView::startLobbyResourcePreload(Once<> ended)
{
    // Only keeps the callback. The loading starts in preload(), and the last picture to arrive
    // calls it.
    preloaded_ = std::move(ended);
}

/// The lobby's large pictures, so that it opens without a pause.
void LoginView::preload()
{
    for (const char* picture : kLobbyPictures) {
        if (!Files::exists(picture)) continue; // its package did not come
        // Counted before the request, so a picture that is ready at once still finds itself in the
        // count.
        ++waitingPictures_;
        Texture::preload(picture, [self = Handle<LoginView>(*this)] {
            // The view may be gone when the texture arrives. The callback waits for the count to
            // reach 0, so with two pictures the first to arrive does not call it.
            if (self && --self->waitingPictures_ == 0) self->preloaded_();
        });
    }
}

// --- Choices ---

void LoginView::showProgressView()
{
    progress_.setVisible(true);
    choices_.setVisible(false);
}

void LoginView::showBtnView()
{
    std::vector<const char*> choices{canBind(ACCOUNT_PLATFORM::FACEBOOK) ? "facebook_node" : "email_node"};
    if (canBind(LoginPlatforms::platformOfStore())) choices.push_back("platform_node");
    // Checked before later_btn is added, so 1 means a single way to sign in. It then takes the
    // place of the missing platform button.
    if (choices.size() == 1) choices_.need(choices[0]).setPosition(0, choices_.need("platform_node").y());
    choices.push_back("later_btn");
    offer(choices);
    root().need("scene.cub").run(eased(ease::sineOut, moveTo(0.3, {0, -255}))); // it looks over them
}

void LoginView::offer(const std::vector<const char*>& choices)
{
    // Everything is hidden first, so buttons of an earlier offer do not remain beside the new
    // ones.
    for (const auto& choice : choices_.children()) choice->setVisible(false);
    std::vector<Node*> shown;
    for (const char* name : choices) shown.push_back(&choices_.need(name));
    progress_.setVisible(false);
    choices_.setVisible(true);
    ActionTools::popupSuccessively(shown, 0, 0.08);
}

/// Tells who is playing, and offers the platforms that are not bound yet.
void LoginView::showAccount()
{
    const User& user = User::getInstance();
    // The player's id is known only after a login, and the dialog needs it.
    if (!user.hasUserID()) return Banner::show("The game is still connecting.");
    std::vector<std::string> bound;
    std::vector<Dialog::Choice> choices;
    for (const char* platform : {ACCOUNT_PLATFORM::FACEBOOK, LoginPlatforms::platformOfStore()}) {
        // The dialog can outlast the view, so the button checks the handle before it signs in.
        auto bind = [view = Handle<LoginView>(*this), platform] {
            if (view) view->signIn(platform);
        };
        if (canBind(platform))
            choices.push_back(
                {std::string("save_") + platform, toUpper(LoginPlatforms::titleOf(platform)), bind});
        else if (*platform)
            bound.push_back(LoginPlatforms::titleOf(platform));
    }
    Dialog::Paragraph state{"PLAYER ID: " + std::to_string(user.getUserID()),
                            bound.empty()
                                ? "You play as a guest. Sign in to keep your game when you change devices."
                                : "Your game is saved with " + join(bound, " and ") + "."};
    std::make_shared<Dialog>("ACCOUNT", std::vector{state}, choices)->show();
}

void LoginView::goOn()
{
    choices_.setVisible(false);
    enter();
}

void LoginView::signIn(const std::string& platform)
{
    LoginOffers::onChoice();
    constexpr double kLongestWait = 15; // a service that stays silent keeps nobody here
    enableButtons(false);
    // The timer belongs to this node and is started before the login, so the buttons come back
    // even if neither event ever arrives.
    run(sequence(delay(kLongestWait), call([this] { enableButtons(true); })));
    LoginControl::getInstance().loginPlatform(platform);
}

void LoginView::bindEmail()
{
    PopupController::getInstance().popupDialogDirectly(
        "bind_email", {}, [self = Handle<LoginView>(*this)](const Value&) {
            // The dialog also closes without a binding; then the choices stay as they are and the
            // player can pick another.
            if (!self || !LoginControl::getInstance().isEmailBound()) return;
            LoginOffers::onChoice();
            self->goOn();
        });
}

void LoginView::onLoginToGame()
{
    enableButtons(true); // the player may have signed in before loading has ended
    goOn();
}

void LoginView::hideFish()
{
    root().need("hetun_node").setVisible(false);
}
