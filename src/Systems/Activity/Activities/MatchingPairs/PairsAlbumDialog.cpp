/*
 * Fills the album dialog from one snapshot of the album: a grid of pieces, a row of milestones
 * with their prizes, and a button that either collects or just closes. The layout follows the last
 * milestone, whose number of pieces is taken as the size of the album. The dialog itself collects
 * nothing; it only leaves "collect" as its result.
 */
#include "src/Systems/Activity/Activities/MatchingPairs/PairsAlbumDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/Systems/CommonRewards/Rewards.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/Known.h"
#include "src/UI/UICommonButton.h"

PairsAlbumDialog::PairsAlbumDialog(PairsGameController& played, const Value& data)
    : GameDialog(played, "game_boards/ui/pairs_album", {})
{
    // Taken before the album is marked as seen, so that its list of unseen pieces still names the
    // new ones.
    auto album = played.getAlbum(data["is_will_done"].boolean());
    played.markAlbumSeen();
    setText("title", album.title);
    showPieces(album);
    showMilestones(album);
    bonusBadge().setVisible(false);
    // Keeps a copy of the flag, as `album` is gone by the time the button is pressed. The result
    // has to be set before hiding.
    auto goOn = [this, isDue = album.isPrizeDue] {
        if (isDue) setResult("collect");
        hide();
    };
    UICommonButton::create(root().need("main_node"), {album.isPrizeDue ? "COLLECT" : "PLAY", goOn});
}

void PairsAlbumDialog::showPieces(const PairsGameController::Album& album) const
{
    constexpr float kWidth = 590;
    // Up to 16 pieces stand in 4 columns, more in 5: 20 pieces make 4 rows of 5.
    int count = album.milestones.back().pieces, columns = count > 16 ? 5 : 4;
    auto& grid = BoardGrid::fill(root().need("pieces"), (count + columns - 1) / columns, columns, {118, 118});
    // Brings either layout to the same width: 4 columns of 118 are enlarged 1.25 times, 5 stay as
    // they are.
    grid.setScale(kWidth / (grid.pitch.width * static_cast<float>(columns)));
    for (int id = 1; id <= count; ++id) {
        // Pieces count from 1: with 4 columns, piece 7 is in row 2, column 3.
        Node& cell = grid.cell({(id - 1) / columns + 1, (id - 1) % columns + 1});
        CreatorUITools::getInstance().createUi("game_boards/ui/pairs_piece", cell);
        int64_t owned = album.counts[id].integer();
        bool isNew = std::ranges::count(album.unseen, id) > 0;
        auto& picture = cell.need<Sprite>("picture");
        picture.setPicture(game.getPicturePath(format("piece_%d.png", id)));
        picture.setGrey(owned == 0);
        picture.setOpacity(owned == 0 ? 80 : 255);
        // A number appears only for duplicates.
        cell.need<Label>("count").setText(owned > 1 ? "x" + std::to_string(owned) : "");
        cell.need("new").setVisible(isNew);
        if (!isNew) continue;
        // New pieces light up in the order of their numbers: piece 10 after 0.5 seconds, piece 20
        // after 0.7.
        cell.run(sequence(delay(0.3 + 0.02 * id), call([this, &cell] {
                              BoardKit::pulse(cell);
                              for (const char* stars : {"show_note_star", "show_illustrated"})
                                  game.createSpine(stars, cell); // each edition has one of them
                          })));
    }
}

void PairsAlbumDialog::showMilestones(const PairsGameController::Album& album) const
{
    auto& row =
        BoardGrid::fill(root().need("prizes"), 1, static_cast<int>(album.milestones.size()), {200, 130});
    for (int column = 1; const auto& [pieces, prize, isCollected, spine] : album.milestones) {
        Node& cell = row.cell({1, column++});
        CreatorUITools::getInstance().createUi("game_boards/ui/pairs_milestone", cell);
        double coins = Rewards::described(prize, game.state()).amountOf(RewardKind::Coins);
        cell.need<Label>("need").setText(format("FIND %d", pieces));
        Known::show(cell.need<Label>("coins"), coins > 0, FONTS::format(coins, false, false, 3),
                    &cell.need("coin"));
        cell.need("tick").setVisible(isCollected);
        // A milestone has either the tick or its animation, so what is still to be won stands out.
        if (!isCollected) game.createSpine(spine, cell.need("light"));
    }
}
