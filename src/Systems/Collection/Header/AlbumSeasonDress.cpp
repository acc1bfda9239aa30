/*
 * Dresses the album for the current season's skin. handleSeason() takes positions and button
 * pictures from the skin's config, swaps the board and background where the skin has its own, then
 * adds decorations, a countdown and a figure that peeks out beside it. The added parts are new
 * nodes, so handleSeason() is meant for a freshly built album. countToSeasonEnd() stands apart and
 * needs the countdown node to be there already.
 */
#include "src/Systems/Collection/Header/AlbumSeasonDress.h"

#include "engine/core/Random.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/widgets/Button.h"
#include "src/Common/ServerClock.h"
#include "src/Systems/Collection/Album/AlbumSkin.h"
#include "src/Systems/Collection/CollectionSeason.h"
#include "src/Systems/Collection/CollectionSeasonConfig.h"
#include "src/Systems/Collection/CollectionSpines.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"

namespace {

void addSeasonDecorations(Node& header)
{
    using enum CollectionSpine;
    constexpr struct {
        int skin;
        CollectionSpine name;
        float y;
    } kDecorations[] = {{2, season2_decoration, -275},
                        {3, season3_decoration, -275},
                        {4, season4_decoration, -380},
                        {4, season4_decoration2, -300},
                        {5, season5_decoration, -170}};
    // A skin may have several rows: 4 gets two decorations, 2 gets one, and a skin without a row
    // gets none.
    for (const auto& [skin, name, y] : kDecorations)
        if (skin == CollectionSeason::getSkinID()) CollectionSpines::createSpine(name, header, {0, y});
}

void createSeasonCountdown(Node& header, Vec2 position)
{
    Node& countdown = header.add(std::make_shared<Node>(), 4);
    // The name and the layout must both be in place before countToSeasonEnd(), which finds the
    // label by the path "node_season_countdown.label_countdown".
    countdown.setName("node_season_countdown");
    countdown.setPosition(position);
    AlbumSkin::buildLayout("node_season_countdown", countdown);
    countToSeasonEnd(header);
}

/// A sheep peeks out left or right of the countdown: one half in the task's node, the other on the board.
void initTaskYangtouRandomLoop(Node& task, Node& board)
{
    std::string layout = CollectionSeason::getSeasonResourceKey() + "/ui/node_peek";
    // A season without this layout has no peeking figure, and nothing is built or started.
    if (!CreatorUITools::getInstance().hasLayout(layout)) return;
    CreatorUITools::getInstance().createUi(layout, task);
    auto &head = task.need<Skeleton>("yangtou1"), &behind = task.need<Skeleton>("yangtou2");
    // From here on this half is the board's child, so it had to be looked up under the task before
    // the move, and its position now counts in the board's space.
    behind.changeParent(board, false, 100);
    auto setShown = [&head, &behind](bool isShown) {
        head.setVisible(isShown);
        behind.setVisible(isShown);
    };
    // setShown is copied because it is a local that is gone when the loop runs. The other captures
    // refer to nodes.
    auto peek = [&, setShown] {
        Random& random = Random::shared();
        // Left means an x from -185 to -155, right one from 130 to 150. The middle stays free for
        // the countdown.
        head.setPosition(
            static_cast<float>(random.chance(0.5) ? random.whole(-185, -155) : random.whole(130, 150)), -125);
        // The halves have different parents, so the head's place goes through world space to bring
        // them together. The head must be placed first.
        behind.setPosition(board.fromWorld(task.toWorld(head.position())));
        std::string variant = random.chance(0.5) ? "animation1" : "animation2";
        // Both halves play the same variant, such as "animation1_1" with "animation1_2", or their
        // movements would not match.
        head.play(variant + "_1", false);
        behind.play(variant + "_2", false);
        setShown(true);
    };
    // Each round lasts 4 seconds, 3 shown and 1 hidden, and draws a new side and variant.
    task.run(forever(sequence(call(peek), delay(3), call([setShown] { setShown(false); }), delay(1))));
}

} // namespace

void countToSeasonEnd(Node& header)
{
    // The season's end is read once, here, and the time left is worked out from it on each call.
    // If the end changes, the countdown has to be started again.
    CountDownLabel::start(
        header.need<Label>("node_season_countdown.label_countdown"),
        [end = CollectionSeason::getSeasonTs()] { return ServerClock::getTsLeftTimeNew(end); });
}

void handleSeason(Node& albumRoot, Node& taskNode)
{
    const auto config = CollectionSeasonConfig::of(CollectionSeason::getSkinID());
    Node& header = albumRoot.need("header");
    auto& board = header.need<Sprite>("board");
    board.setZ(-1); // behind the decorations
    // Without a position in the config the board stays where the layout put it.
    if (config.boardPos) board.setPosition(*config.boardPos);
    if (auto picture = AlbumSkin::file("board")) board.setPicture(*picture);
    if (auto picture = AlbumSkin::frame("collection_task", "bg"))
        albumRoot.need<Sprite>("sprt_bg").setPicture(*picture);
    header.need<Button>("btn_close").setPictures(config.btnClosePath);
    header.need<Button>("btn_info").setPictures(config.btnInfoPath);
    header.need("node_card").setPosition(config.cardNodePos);
    header.need("node_wild").setPosition(config.wildCardNodePos);
    // The offset is added to the usual place: {10, 20} puts the task at (10, -258).
    taskNode.setPosition(Vec2{0, -278} + config.taskOffset);
    addSeasonDecorations(header);
    createSeasonCountdown(header, config.countdownPos);
    initTaskYangtouRandomLoop(taskNode, board);
}
