/*
 * Adds a collect button to each museum set whose prize is due, and requests that prize on a tap.
 * After the answer the catalogue is drawn again first and the buttons are put on it after that.
 */
#include "src/Systems/Activity/Activities/LaborMiniGame2025/LaborCollectionDialog.h"

#include "engine/widgets/Button.h"
#include "src/Systems/Activity/Activities/LaborMiniGame2025/LaborActController.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/UI/ActionTools.h"

LaborCollectionDialog::LaborCollectionDialog(LaborActController& played, const Value& data)
    : GameCatalogDialog(played, data), mine_(played)
{
    showButtons();
}

void LaborCollectionDialog::showButtons()
{
    auto& grid = root().need<BoardGrid>("sets.grid");
    for (int set = 1; set <= grid.rows; ++set) {
        // Sets count from 1, as the grid's rows do. The prize moves up to make room for the
        // button, and the tick is hidden.
        if (!mine_.isSetDue(set)) continue;
        auto& button = grid.cell({set, 1}).add(std::make_shared<Button>(), 2);
        button.setName("btn_collect");
        button.setPictures("game_boards/nopack/collect.png");
        button.setScale(0.78f);
        button.setPosition(224, -54);
        grid.cell({set, 1}).need("prize").setPosition(224, 40);
        grid.cell({set, 1}).need("tick").setVisible(false);
        button.onClick([this, set] { collect(set); });
        ActionTools::respirationNode(button);
    }
}

/// However the request ends, the stored museum is shown.
void LaborCollectionDialog::collect(int set)
{
    // A second tap must not send the request again while the first is under way.
    root().need<BoardGrid>("sets.grid").cell({set, 1}).need<Button>("btn_collect").setEnabled(false);
    // The dialog can be closed before the answer comes; the handle then is empty and no member is
    // touched.
    auto ended = [self = Handle<Node>(node()), this](const Prize& prize) {
        if (!self || isHiding()) return;
        if (!prize.isRefused()) {
            BoardKit::playSound("level");
            prize.flyFrom(root().need("sets"), {}, {.chain = {.from = activityName}});
        }
        showCatalog();
        // A set that is still due, as after a refusal, gets a new button here that can be tapped.
        showButtons();
    };
    mine_.requestCollectCollection(set, {ended, [ended] { ended({}); }});
}
