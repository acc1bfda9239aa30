/*
 * Builds a popup from its layout and config, shows a number on it, and closes it on a click, a key
 * press or after a delay. The constructor finds the nodes and prepares button and label; onEnter
 * then starts the opening, and after `open_time` the button is enabled and the countdown begins.
 * Click, key and countdown all end in onMainButtonClick, which plays the closing and schedules
 * close. isOpened_ and isClick_ keep the opening and the closing from running twice.
 */
#include "src/SlotGameTheme/Common/BaseSlotDialog.h"

#include "engine/io/Files.h"
#include "engine/scene/LateTap.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/SlotGameTheme/core/SlotAudioManager.h"
#include "src/UI/ActionTools.h"
#include "src/UI/BackKey.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/CreatorUI/MRControllerBase.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/LabelNumRoll.h"
#include "src/UI/Panel.h"
#include "src/UI/Popup/HandsFree.h"
#include "src/UI/Popup/OnScreen.h"

namespace {

constexpr int kCoins = 2; // a dialog_type

const ClassRegistry::Entry baseSlotDialogEntry("SlotGameTheme/Common/BaseSlotDialog",
                                               [](const Value& data, const Once<>&) {
                                                   return std::make_shared<BaseSlotDialog>(data);
                                               });

template <class T>
Handle<T> namedNode(const Node& root, const Value& info)
{
    // A missing path and a path that finds nothing both give a null handle, so the button and the
    // label are tested before each use.
    T* node = info["node"].isText() ? root.find<T>(info["node"].text()) : nullptr;
    return node ? Handle<T>(*node) : nullptr;
}

} // namespace

BaseSlotDialog::BaseSlotDialog(const Value& data) : data_(data)
{
    OnScreen::on(Layer::Bubble, *this);
    Node& root = add(CreatorUITools::getInstance().createUi(data["path"].text())).need("root");
    // Read before the nodes below, which are looked up by its entries, and before initMainLabel,
    // which needs `dialog_type`.
    dialogConfig_ = nodeConfig(root, "dialogConfig");
    if (Node* dark = root.find("dark")) dark_ = *dark;
    if (Node* body = root.find("body")) body_ = *body;
    mainButton_ = namedNode<Button>(root, dialogConfig_["btn_info"]);
    mainLabel_ = namedNode<Label>(root, dialogConfig_["label_info"]);
    mainSpine_ = namedNode<Skeleton>(root, dialogConfig_["spine_info"]);
    if (mainButton_) initMainButton(dialogConfig_["btn_info"]);
    if (mainLabel_) initMainLabel(dialogConfig_["label_info"]);
}

bool BaseSlotDialog::showsCoins() const
{
    return dialogConfig_["dialog_type"].integer() == kCoins;
}

void BaseSlotDialog::initMainButton(const Value& btn_info)
{
    constexpr int kAboveAll = 48;
    mainButton_->onClick([this] { onMainButtonClick(); });
    std::string picture = btn_info["btn_progress_bar"].text();
    if (picture.empty()) return;
    // A name without # that is no file is looked for in the sheets: `bar.png` becomes `#bar.png`.
    // If it is not there either, the button stays without a countdown bar.
    if (!picture.starts_with('#') && !Files::exists(picture)) picture = "#" + picture;
    if (!Sheets::picture(picture)) return;
    progressBar_ = mainButton_->add(std::make_shared<ProgressBar>(picture), kAboveAll);
    progressBar_->setBar({1, 0.5}, {1, 0});
    // Full until addAutoCloseDelay runs it down to 0.
    progressBar_->setPercentage(100);
    progressBar_->setPosition(mainButton_->width() / 2, mainButton_->height() / 2);
}

void BaseSlotDialog::initMainLabel(const Value& label_info)
{
    constexpr int kUpdates = 24; // a second
    if (double width = label_info["max_width"].number(); width > 0)
        mainLabel_->shrinkToWidth(static_cast<float>(width));
    int max_length = static_cast<int>(label_info["max_length"].integer());
    // Holds copies and not the dialog, so it can be called after this method has returned. A
    // positive max_length goes before the dialog type in choosing the format.
    auto write = [isCoins = showsCoins(), max_length](double value) {
        if (max_length > 0) return FONTS::formatByCount4(value, max_length, false, true);
        return isCoins ? FONTS::format(value, true) : FONTS::int2String(value);
    };
    LabelNumRoll::of(*mainLabel_).nrInit(0, kUpdates, write);
    // Only coins are rolled, by playOpenAnimation. Any other number stands at its final value from
    // the start.
    if (!showsCoins()) mainLabel_->setText(FONTS::int2String(finalValue()));
}

// --- Opening ---

void BaseSlotDialog::onEnter()
{
    if (std::exchange(isOpened_, true)) return;
    Panel::makeRoom();
    callBack("init_callback");
    playOpenAnimation();
}

void BaseSlotDialog::playOpenAnimation()
{
    double count = data_["roll_time"].number(2); // seconds
    if (mainLabel_ && showsCoins()) LabelNumRoll::of(*mainLabel_).nrStartRoll(0, finalValue(), count);
    playAudio("open_audio");
    // The opacity that the layout gave the node is read before the fade begins and passed on as an
    // argument.
    if (dark_) ActionTools::graduallyShow(*dark_, 0, 0.25, {}, dark_->opacity());
    if (body_ && !body_->component<Animation>()) ActionTools::scaleShow(*body_);
    // `open_callback` comes last, so it finds the button enabled and the countdown already
    // started.
    run(sequence(delay(dialogConfig_["open_time"].number()), call([this] {
                     enableMainButton(true);
                     checkAutoClose();
                     callBack("open_callback");
                 })));
}

void BaseSlotDialog::checkAutoClose()
{
    double seconds = dialogConfig_["auto_close_time"].number();
    // With 0 the popup stays until it is clicked. This delay is not stopped by a click; if it runs
    // out during the closing, isClick_ makes the second call return at once.
    if (seconds > 0) addAutoCloseDelay(HandsFree::patience(*this, seconds), [this] { onMainButtonClick(); });
}

void BaseSlotDialog::addAutoCloseDelay(double seconds, std::function<void()> callback)
{
    // Bar and delay get the same seconds, so the bar is empty just when the callback is due.
    if (progressBar_) progressBar_->progressTo(seconds, 0);
    run(sequence(delay(seconds), call(std::move(callback))));
}

void BaseSlotDialog::enableMainButton(bool enable)
{
    // Without a button the key is not taken either, as there is nothing for it to press.
    if (!mainButton_) return;
    mainButton_->setTouchable(enable);
    takeKey(enable);
}

/// The key that spins presses the button as long as it can be pressed.
void BaseSlotDialog::takeKey(bool on) const
{
    Value key{{"touch_from", "BaseSlotDialog"}};
    // The handle is tested at each press, so a press that comes after the button has gone does
    // nothing.
    auto press = [button = mainButton_] {
        if (button) BackKey::tap(*button);
    };
    // With `on` false the event has no `touch_func`, which gives the key up. onExit sends that
    // too, however the popup was removed.
    if (on) key.set("touch_func", callable(press));
    EventCenter::pushEvent(EVENTNAMES::THEME::CHANGE_KEYBOARD_TOUCH, key);
}

void BaseSlotDialog::setProgressBarDisappearQuickly()
{
    constexpr double kEmpties = 0.3;
    // The member is emptied first, so a second call does nothing and a later addAutoCloseDelay
    // does not refill or slow this bar.
    if (progressBar_) std::exchange(progressBar_, {})->progressTo(kEmpties, 0);
}

// --- Closing ---

void BaseSlotDialog::onMainButtonClick()
{
    if (std::exchange(isClick_, true)) return;
    LateTap::onClose();
    enableMainButton(false);
    setProgressBarDisappearQuickly();
    if (mainLabel_) {
        auto& roll = LabelNumRoll::of(*mainLabel_);
        // The roll stops before the value is set, or its next update could write over it. Closed
        // at 40 of 100, the label shows 100.
        roll.nrStopRoll();
        roll.nrSetCurValue(finalValue());
    }
    callBack("click_callback");
    playAudio("close_audio");
    double seconds = dialogConfig_["close_time"].number();
    playCloseAnimation(seconds);
    // Waits as long as the closing animation takes, so the popup is not removed in the middle of
    // it.
    run(sequence(delay(seconds), call([this] { close(); })));
}

void BaseSlotDialog::playCloseAnimation(double seconds)
{
    if (dark_) ActionTools::graduallyHide(*dark_, 0, seconds);
    if (!body_) return;
    ActionTools::scaleHide(*body_, 0, seconds);
    ActionTools::graduallyHide(*body_, 0, seconds);
}

void BaseSlotDialog::close()
{
    auto self = shared_from_this(); // the callback may clear the layer
    callBack("end_callback");
    removeFromParent();
}

void BaseSlotDialog::playAudio(const char* name) const
{
    SlotAudioManager::getInstance().playMusicByName(dialogConfig_[name].text());
}

void BaseSlotDialog::callBack(const char* name)
{
    // shared_from_this() needs an owner, which an object does not have yet in its constructor.
    // That is why `init_callback` waits for onEnter.
    data_[name](Value(shared_from_this()));
}
