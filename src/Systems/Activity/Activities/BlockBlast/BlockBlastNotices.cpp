/*
 * Builds the notices that the board of the block puzzle opens at the end of a board, for a record
 * and for its guide pages. Each button pairs a caption with a word that goes back as the player's
 * choice; BlockBlastMainDialog acts on "new" and takes other words as a wish to go on with the
 * board.
 */
#include "src/Systems/Activity/Activities/BlockBlast/BlockBlastNotices.h"

#include "src/Common/Counted.h"
#include "src/Systems/Activity/Boards/Dialogs/GameGuideDialog.h"
#include "src/Systems/Activity/Boards/Dialogs/GameNoticeDialog.h"

namespace {

// Takes the bare file name of the picture and finds its path through the game. Notices with a
// single way on leave `other` empty.
std::shared_ptr<CreatorNode> createBlockNotice(BlockBlastController& game, const char* title,
                                               const char* picture, const std::string& text,
                                               GameNoticeDialog::Answer main,
                                               GameNoticeDialog::Answer other = {})
{
    return std::make_shared<GameNoticeDialog>(
        game, GameNoticeDialog::Notice{title, game.getPicturePath(picture), text, main, other});
}

} // namespace

std::shared_ptr<CreatorNode> BlockBlastNotices::board(BlockBlastController& game, const Value& data)
{
    // Without this key the notice is for a board that has failed. "keep" is not tested by name:
    // whatever differs from "new" keeps the board.
    if (data["is_challenge"] == true)
        return createBlockNotice(game, "NEW CHALLENGE", "chest.png",
                                 "Will you keep your board, or begin with an empty one?",
                                 {"NEW BOARD", "new"}, {"KEEP IT", "keep"});
    Value score = game.state()["score"];
    // The sentence about points ends in a space because the next one is joined to it; if `score`
    // tests false, the text begins with that next one.
    std::string points = score ? counted("This board has brought you {} point(s). ", score.number()) : "";
    return createBlockNotice(game, "NO SPACE LEFT", "hero.png", points + "Your next one is empty again!",
                             {"NEW BOARD", "new"});
}

std::shared_ptr<CreatorNode> BlockBlastNotices::record(BlockBlastController& game, const Value&)
{
    // A single answer is enough, as the board is reset whatever comes back.
    return createBlockNotice(game, "NEW RECORD!", "trophy.png",
                             "There is no space left, but " + game.state()["score"].toText("0") +
                                 " points are your best score!",
                             {"NEW BOARD", "new"});
}

std::shared_ptr<CreatorNode> BlockBlastNotices::guide(BlockBlastController& game, const Value& data)
{
    // The pages have the numbers 11 to 13, and the board's guide steps 1 to 3. A new step must
    // stay clear of the pages, or it would open one of these notices.
    switch (data["index"].integer()) {
    case BlockBlastController::FanPage:
        return createBlockNotice(game, "THE FAN", "fan.png",
                                 "It turns all three blocks. Some blocks carry one: burst its line!",
                                 {"OK", "later"});
    case BlockBlastController::MagnetPage:
        return createBlockNotice(game, "THE MAGNET", "magnet.png",
                                 "It pulls all blocks to one side. Some blocks carry one: burst its line!",
                                 {"OK", "later"});
    // The main button keeps the board here, unlike in board(), since a fan or a magnet may still
    // help.
    case BlockBlastController::OutOfSpacePage:
        return createBlockNotice(game, "NO BLOCK FITS", "magnet.png",
                                 "Turn your blocks with a fan, make room with a magnet, or take a new board.",
                                 {"KEEP IT", "later"}, {"NEW BOARD", "new"});
    default:
        return std::make_shared<GameGuideDialog>(game, data);
    }
}
