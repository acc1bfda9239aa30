/*
 * Shows the catalogue as a case with one cover per set, each with its picture, name, count of
 * found pieces and a mark for unseen ones. The constructor fills the fixed parts, and showCovers()
 * builds the covers. A tap opens the set's page, and when that closes the covers are built again,
 * since the page may have changed counts and marks.
 */
#include "src/Systems/Activity/Activities/BlockBlast/BlockBlastCatalogDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Sprite.h"
#include "engine/widgets/Button.h"
#include "src/Systems/Activity/Activities/BlockBlast/BlockBlastConfig.h"
#include "src/Systems/Activity/Activities/BlockBlast/BlockBlastController.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/RedPointTools.h"

BlockBlastCatalogDialog::BlockBlastCatalogDialog(BlockBlastController& played, const Value& data)
    : GameDialog(played, "game_boards/ui/catalog", data), blocks_(played)
{
    setText("title", game.descriptor().catalogTitle);
    setText("hint", "Jewels lie on some blocks.\nBurst their lines!");
    for (const char* name : {"btn_previous", "btn_next"}) root().need(name).setVisible(false);
    CommonRewardLayout::fill(root().need("grand"), Rewards::described(game.state()["catalog_grand"]),
                             {.cell = {.size = 104, .num_scale = 1.3f}, .spacing = 6, .maxWidth = 270});
    Node& badge = BoardKit::createRatioNode(root(), game.getCardMul());
    // The effect belongs to the badge, so it is left out when the badge is hidden.
    if (badge.isVisible()) blocks_.createSpine("ratio_jump_boll", badge);
    showCovers();
}

void BlockBlastCatalogDialog::showCovers()
{
    constexpr Size kCover{254, 268};
    // The places have their middle at y = -75.5. Adding this puts the rows at 140 and -140, evenly
    // about the centre.
    constexpr Vec2 kMiddle{0, 75.5f}; // of the four places
    Node& covers = root().need("sets");
    covers.removeAllChildren();
    // Sets count from 1 in the order of the config, as in the catalogue's state; the list of names
    // counts from 0, hence set - 1. A cover without a name would make at() throw.
    for (int set = 1; const auto& [place, piece] : BlockBlastConfig::candyCoverConfig) {
        Node& cover = covers.add(std::make_shared<Node>());
        cover.setName(format("set_%d", set));
        cover.setPosition(place + kMiddle);
        cover.add(std::make_shared<NineSlice>("game_boards/nopack/plate.png")).setSize(kCover);
        BoardKit::fitInto(cover.add(std::make_shared<Sprite>(game.getCatalogPicture(set, piece))), 150)
            .setPosition(0, 8);
        BoardKit::addText(cover, game.descriptor().catalogSetNames.at(set - 1), 28, 230).setPosition(0, 106);
        Value pieces = game.getCatalogSets()[set];
        int found = 0;
        // A piece counts as found when its state is above 0: 1, 0, 2 shows as 2/3.
        for (const Value& state : pieces.list()) found += state.number() > 0;
        BoardKit::addText(cover, format("%d/%d", found, static_cast<int>(pieces.length())), 30, 200)
            .setPosition(0, -102);
        Node& mark = cover.add(std::make_shared<Node>());
        mark.setPosition(110, 116);
        RedPointTools::updateCommonRedCount(mark, game.isUnSeeCandy(set) ? RedPointTools::kExclamation : 0);
        auto& button = cover.add(std::make_shared<Button>());
        button.setName("btn");
        button.setSize(kCover);
        button.onClick([this, set] {
            game.openDialogByKey("CATALOG_PAGE_DIALOG", {{"set", set}},
                                 [self = Handle<Node>(*this), this](const Value&) {
                                     if (self) showCovers();
                                 });
        });
        ++set;
    }
}
