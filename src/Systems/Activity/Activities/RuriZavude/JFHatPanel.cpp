/*
 * Shows the hats of a magic house and reports through one callback whether the player lifts a hat
 * or takes the coins. The panel sends nothing itself: its owner makes the request, then calls
 * playLift for the hat last tapped and showState to match the state. Whether a hat is up is
 * recorded only in its button, which is disabled while the hat is lifted.
 */
#include "src/Systems/Activity/Activities/RuriZavude/JFHatPanel.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Activity/Activities/RuriZavude/RuriZavudeController.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/UICommonButton.h"

namespace {

constexpr float kLiftedBy = 96;

void showLifted(Node& hat, bool isLifted)
{
    hat.need("hat").setPosition(0, isLifted ? kLiftedBy : 0);
    hat.need<Button>("btn").setEnabled(!isLifted);
}

} // namespace

JFHatPanel::JFHatPanel(const RuriZavudeController& game, std::function<void(bool)> picked) : game_(game)
{
    setName("hats");
    setVisible(false);
    add(CreatorUITools::getInstance().createUi(game.getUiPath("hats")));
    for (const char* name : kHatNames) {
        Node& hat = need("hats.root").need(name);
        // The name is noted before the callback, because playLift later raises the hat that it
        // names.
        hat.need<Button>("btn").onClick([this, name, picked] {
            tapped_ = name;
            picked(false);
        });
    }
    UICommonButton::create(need("hats.root.take_node"), {"TAKE IT", [picked] { picked(true); }, 2});
}

void JFHatPanel::showState()
{
    Value open = game_.state()["hat_disconnection"];
    Node& root = need("hats.root");
    setVisible(!open.empty());
    int64_t shown = 0;
    for (const char* name : kHatNames) shown += !root.need(name).need<Button>("btn").isEnabled();
    // Without hats in the state the count is 0, which lowers them all for the next house. If hats
    // are open but the number is not told, the hats stay as they are.
    int64_t lifted = open["lifted"].integer(open.empty() ? 0 : shown);
    // The state tells how many hats are up, not which. While the numbers agree, the hats that the
    // player chose stay lifted; otherwise, as after reopening, a count of 2 raises the first two.
    if (shown != lifted)
        for (int number = 0; const char* name : kHatNames) {
            showLifted(root.need(name), number++ < lifted);
            root.need(name).need("found").removeAllChildren();
        }
    bool isTold = open.has("coins");
    root.need<Label>("coins").setText(isTold ? FONTS::format(open["coins"].number(), false, false, 3) : "");
    // Coins that are not told leave the button on offer; only a known zero hides it.
    root.need("take_node").setVisible(!isTold || open["coins"].number() > 0);
}

void JFHatPanel::playLift(bool isWon, double coins)
{
    Node& hat = need("hats.root").need(tapped_);
    // Disabled at once, so that showState already counts this hat as lifted and does not arrange
    // them anew.
    hat.need<Button>("btn").setEnabled(false);
    hat.need("hat").run(eased(ease::backOut, moveTo(0.25, {0, kLiftedBy})));
    Node& found = hat.need("found");
    found.removeAllChildren();
    BoardKit::playSound(isWon ? "win" : "miss");
    const char* picture = isWon ? "coins.png" : "smoke.png";
    BoardKit::fitInto(found.add(std::make_shared<Sprite>(game_.getPicturePath(picture))), 110);
    BoardKit::pulse(found);
    if (isWon) BoardKit::showGain(hat, {0, 40}, coins);
}
