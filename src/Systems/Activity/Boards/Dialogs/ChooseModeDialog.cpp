/*
 * Lets the player choose the multiplier for a game's moves. The popup is declared as the program
 * loads, and its maker finds the game by the `act_type` in the data. The constructor builds a row
 * of stars, whose taps lead to `select`, which redraws all that depends on the choice. PLAY leads
 * to `confirm`, which sends `selected_`. The dialog then hides on the `QUIT_CHOOSE_MODE` event,
 * and `playHide` decides how it leaves.
 */
#include "src/Systems/Activity/Boards/Dialogs/ChooseModeDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Crossfade.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/ActivityQueries.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/Systems/Activity/MiniGame/MiniGameEvents.h"
#include "src/Systems/CommonUI/Multipliers.h"
#include "src/UI/Banner.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/UICommonButton.h"

namespace {

// The constant exists for the sake of its initialiser, which declares the popup before anyone can
// ask for it.
const bool chooseModePopup = [] {
    auto create = [](const std::string&, const Value& data) -> std::shared_ptr<CreatorNode> {
        MiniGameController* game = MiniGameController::find(ActivityQueries::idOf(data["act_type"]));
        // Null when no controller is found for the activity, so there is then no dialog.
        return game ? std::make_shared<ChooseModeDialog>(*game, data) : nullptr;
    };
    // The game's own package depends on the data, so it cannot stand in the fixed list below. The
    // dialog needs it for the logo and the token.
    auto packagesFor = [](const Value& data) {
        std::string game = ActivityQueries::getActivityName(ActivityQueries::idOf(data["act_type"]));
        return std::vector<PopupEntry::Package>{{"system", game}};
    };
    PopupController::declare(MiniGameController::kChoosePopup,
                             {create,
                              {{"system", "common_choose_mode"}, {"system", "game_boards"}},
                              PopupEntry::Mode::WaitCanSkip,
                              packagesFor});
    return true;
}();

} // namespace

ChooseModeDialog::ChooseModeDialog(MiniGameController& played, const Value& data)
    : GameDialog(played, "common_choose_mode/ui/choose_mode", data)
{
    constexpr float kFarthestTag = 212; // from the middle, inside the frame
    root().need<Sprite>("logo").setPicture(game.getPicturePath("logo.png"));
    root().need<Sprite>("token").setPicture(game.getIconPath());
    root().need<Sprite>("chest").setPicture(game.getChooseModeCoinsIconPath());
    std::vector<int> offered = game.getMulList();
    // `offered.front()` further down relies on there being at least one.
    if (offered.empty()) offered = {1};
    auto count = static_cast<int>(offered.size());
    // Three stars would get 168 each and are held to 150; five get about 104. The extra 0.2 leaves
    // some room at the ends.
    auto& stars = BoardGrid::fill(root().need("stars"), 1, count,
                                  {std::min(150.f, 540 / (static_cast<float>(count) + 0.2f)), 130});
    for (int column = 1; int multiplier : offered) {
        Node& cell = stars.cell({1, column++});
        // `select` finds the chosen cell by this name.
        cell.setName("star_" + std::to_string(multiplier));
        cell.add(std::make_shared<ChooseMultiStar>(multiplier, [this, multiplier] { select(multiplier); }))
            .setName("star");
        cell.need("star").setScale(
            std::min(1.f, stars.pitch.width / 140)); // room for the selected one to grow
        // The tag follows its star, but stops at 212 from the middle when the star is near the
        // frame.
        if (multiplier == game.getSuggestMul())
            root()
                .need("suggested")
                .setPosition(std::clamp(cell.x(), -kFarthestTag, kFarthestTag), root().need("suggested").y());
    }
    for (const char* part : {"prize_bg", "chest", "caption", "grand"})
        root().need(part).setVisible(game.getGrandPrize() > 0);
    // A suggestion that is not among the offers gets no tag, and the first offer is selected in
    // its place.
    bool hasSuggestion = std::ranges::count(offered, game.getSuggestMul()) > 0;
    root().need("suggested").setVisible(hasSuggestion);
    // Has to come after the stars are built, since it walks over the grid's cells.
    select(hasSuggestion ? game.getSuggestMul() : offered.front());
    UICommonButton::create(root().need("play_node"), {"PLAY", [this] { confirm(); }});
    EventCenter::registerObjectEvent(
        EVENTNAMES::ACTIVITY_C::QUIT_CHOOSE_MODE,
        [this](const Value&) {
            // The event alone is not enough: while the game still needs a choice, the dialog
            // stays.
            if (!game.isNeedChooseMul()) hide();
        },
        *this);
}

void ChooseModeDialog::select(int multiplier)
{
    selected_ = multiplier;
    for (const auto& star : root().need("stars.grid").children()) {
        bool isSelected = star->name() == "star_" + std::to_string(multiplier);
        // An earlier change of size may still be running after quick taps, and would work against
        // the new one. The cell is scaled here, not the star in it, whose own scale was fitted to
        // the pitch.
        star->stopAll();
        star->run(eased(ease::backOut, scaleTo(0.15, isSelected ? 1.35f : 0.95f)));
        star->setOpacity(isSelected ? 255 : 170);
        if (isSelected) root().need("glow").setPosition(star->x(), root().need("stars").y());
    }
    double factor = multiplier / (game.getGrandUp() ? game.getTokenPerConsume() : 1);
    setText("grand", FONTS::format(game.getGrandPrize() * factor, true));
    BoardKit::pulse(root().need("grand"));
    // With the multiplier 3 and 2 tokens a move, it reads "6 a move".
    setText("cost", format("%d a move. You have %s.", multiplier * game.descriptor().tokensPerMove,
                           FONTS::format(game.getToken(), true).c_str()));
    bool isGolden = multiplier >= game.getGoldenCardMul();
    root().need("golden_card").setGrey(!isGolden);
    setText("golden", isGolden ? "With a golden card pack!"
                               : format("Golden cards from X%d on.", game.getGoldenCardMul()));
}

/// Once the player has chosen, the board takes the dialog's place.
double ChooseModeDialog::playHide()
{
    constexpr double kUntilBoard = 0.6;
    // Leaves in the usual way if nothing was chosen or another dialog of the game is open, as no
    // board would then appear in its place.
    if (game.isNeedChooseMul() || game.getDialogCount() > 0) return GameDialog::playHide();
    Crossfade::begin(kUntilBoard);
    // No time of its own, because the crossfade already covers the change.
    return 0;
}

void ChooseModeDialog::confirm()
{
    auto& play = root().need<UICommonButton>("play_node.btn");
    // Keeps a second tap from sending the choice twice. Only a failure enables the button again.
    play.setEnabled(false);
    // The answer may come after the dialog has gone. The handle is then empty, and neither the
    // button nor the banner is touched.
    auto failed = [button = Handle<UICommonButton>(play)] {
        if (!button) return;
        button->setEnabled(true);
        Banner::show("That did not work. Please try again.");
    };
    // Success has nothing to do here, as the handler set up in the constructor hides the dialog.
    game.sendChooseMulti(selected_, {[] {}, failed});
}
