/*
 * Builds the booster dialog from layouts, fills it with the theme's own text and art, and shows
 * whether the player has the booster. The constructor does the whole set-up, and
 * checkPurchaseState() can be called again later to redraw what depends on the booster. Taps and
 * the timer end in close(), which plays a short exit, removes the node and then calls `closed_`
 * once. From the start of that exit `isClosing_` blocks further taps and further calls of close().
 */
#include "src/SlotGameTheme/RaroDozuv/ThemeBaseRaroDozuvDialogControl.h"

#include "engine/widgets/Button.h"
#include "src/Common/ServerClock.h"
#include "src/Ports/ZezuRerez.h"
#include "src/SlotGameTheme/RaroDozuv/RaroDozuvManager.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Panel.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/SpineTools.h"

namespace {

Node& addBoosterLayout(Node& parent, const std::string& name)
{
    return parent.add(CreatorUITools::getInstance().createUi("common_theme/RaroDozuv/ui/" + name));
}

} // namespace

// `root_` is set before `board_`, in the order of their declaration, because the board is looked
// up inside the root.
ThemeBaseRaroDozuvDialogControl::ThemeBaseRaroDozuvDialogControl(RaroDozuvManager& delegate, Once<> closed,
                                                                 bool notCountDown)
    : delegate_(delegate), closed_(std::move(closed)),
      root_(addBoosterLayout(*this, "Node_BaseRoot").need("Node_ControlRoot")),
      board_(root_.need("Node_DescBoard"))
{
    constexpr double kShownSeconds = 4;
    setName("booster_dialog");
    // The name "mark" is part of the paths that checkPurchaseState() looks up, so it must be set
    // before that call.
    addBoosterLayout(board_.need("Node_Booster"), "Node_BoosterRoot").setName("mark");
    addBoosterLayout(board_.need("Node_Rerez"), "Node_RerezRoot");
    showFeature();
    checkPurchaseState();
    Panel::open(
        *this, [this] { close(); }, notCountDown ? 0 : kShownSeconds);
    bindButtons();
    root_.component<Animation>()->playCurrent();
    ActionTools::scaleShow(root_.need("Node_SpineTitle"), 0.1);
    delegate_.playCommonMusic("sounds/common_popups_open.mp3");
}

// Image and spine are independent: a theme may have both, one or neither. A config without an
// animation name plays "animation".
void ThemeBaseRaroDozuvDialogControl::showFeature()
{
    Value config = delegate_.getConfig();
    Node& feature = board_.need("Node_Feature");
    board_.need<Label>("Label_Feature").setText(config["text"].text());
    if (config["image"])
        feature.add(std::make_shared<Sprite>(delegate_.getThemeImagePath(config["image"].text())));
    if (config["spine"])
        SpineTools::addSpineAnimation(feature, {.file = delegate_.getSpineFile(config["spine"].text()),
                                                .animateName = config["animation"].text("animation"),
                                                .isLoop = true});
    int level = Ports::ZezuRerez::getUnlockLevel(delegate_.getThemeId());
    // The children are named by level: for level 3 only "vip3" stays visible.
    ActionTools::showOnlyChild(board_.need("check1.levels"), "vip" + std::to_string(level));
}

void ThemeBaseRaroDozuvDialogControl::bindButtons()
{
    // Wraps a handler so that taps during the exit do nothing.
    auto bind = [this](const char* path, const std::function<void()>& tapped) {
        root_.need<Button>(path).onClick([this, tapped] {
            if (!isClosing_) tapped();
        });
    };
    root_.need<Button>("Node_ThemeBG.btn_outside").setFeedback(Button::Feedback::None);
    // Unlike btn_outside, btn_board gets no click handler here, so a tap on the board does not
    // close the dialog.
    root_.need<Button>("Node_DescBoard.btn_board").setFeedback(Button::Feedback::None);
    bind("Node_ThemeBG.btn_outside", [this] { close(); });
    bind("Node_DescBoard.Node_Close.btn_close", [this] { close(); });
    bind("Node_DescBoard.btn_more",
         [] { PopupController::getInstance().popupDialogDirectly("gm_info_dialog"); });
    // The function is empty without a store popup. checkPurchaseState() hides the button when it
    // finds it so, since calling an empty std::function throws.
    bind("Node_DescBoard.btn_boost", RaroDozuvManager::getPlayerBoosterPurchaseRedirectFunc());
}

void ThemeBaseRaroDozuvDialogControl::checkPurchaseState()
{
    bool isOn = delegate_.getPlayerBoosterState();
    // The boost is offered only to a player without it, and only when there is a store to open.
    bool isSold = !isOn && RaroDozuvManager::getPlayerBoosterPurchaseRedirectFunc();
    for (const char* name : {"Node_Rerez", "check1.check", "Node_Booster.mark.Spine_Booster"})
        board_.need(name).setVisible(isOn);
    for (const char* name : {"Sprite_GrayRerez", "Node_Booster.mark.booster2"})
        board_.need(name).setVisible(!isOn);
    board_.need("btn_boost").setVisible(isSold);
    Node& more = board_.need("btn_more");
    // With both buttons shown, this one mirrors btn_boost around the middle: if that is at x =
    // 150, this goes to -150. Alone it stands at 0.
    more.setPosition(isSold ? -board_.need("btn_boost").x() : 0, more.y());

    // The countdown runs to the end of the player's boost, or without one to the end of the
    // theme's period. `end` is captured by value, so a changed time shows only after another call.
    double end = isOn ? delegate_.getPlayerBoosterEndTimeStamp() : delegate_.getCurThemeRerezEndTimeStamp();
    CountDownLabel::start(board_.need<Label>("Label_Time"),
                          [end] { return ServerClock::getTsLeftTimeNew(end); }, {},
                          {.before = isOn ? "Your boost ends in " : "Themes reset in "});
}

void ThemeBaseRaroDozuvDialogControl::close()
{
    constexpr double kExit = 0.2;
    if (std::exchange(isClosing_, true)) return;
    delegate_.playCommonMusic("sounds/common_popups_close.mp3");
    // Stops the opening animations, which could otherwise still move or scale nodes during the
    // exit.
    root_.component<Animation>()->stopAll();
    root_.need("Node_SpineTitle").stopAll();
    root_.run(fadeOut(kExit));
    board_.run(scaleTo(kExit, 0.8f));
    // The callback is moved to a local first, because removing the node may destroy it together
    // with `closed_`. It runs last, when the dialog has already left the scene.
    run(sequence(delay(kExit), call([this] {
                     Once<> closed = std::exchange(closed_, {});
                     removeFromParent();
                     closed();
                 })));
}
