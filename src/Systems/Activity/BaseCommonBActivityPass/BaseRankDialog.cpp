/*
 * Shows a pass's leaderboard as a podium and a list, with the player's own row pinned to the
 * list's edge while it is scrolled away. The constructor first prepares leader_board, either as it
 * came or with a header for each band, since both the list and the own row's position are worked
 * out from it. createView builds cells from these rows by index, and initFloorItem adds up the
 * same heights to find the own row. From then on each move of the list calls onUpdateFloorState.
 * Without a ranking nothing is built and show() hides the dialog instead.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseRankDialog.h"

#include "engine/widgets/ListView.h"
#include "rules/Pass/RankBands.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/HolidayPasses.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/RankItem.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/CommonUI/Avatar.h"
#include "src/Systems/CommonUI/CommonCountDownNode.h"
#include "src/Systems/VIP/VIPController.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Labels/LabelTools.h"

#include <algorithm>

namespace {

// Used for the list's layout and again for the own row's depth, which would be off if the two
// differed.
constexpr float kRankPadding = 6, kRankSpacing = 5;

// Leaves out entries that are empty or no tables, so a row's index need not match its index on the
// board. The copy is deep, which keeps the pass's state apart from the rows.
std::vector<Value> entriesOfBoard(const Value& passData)
{
    std::vector<Value> entries;
    Value board = passData.at("rank_info.leader_board").deepCopy();
    for (const Value& entry : board.list())
        if (entry.isTable() && !entry.empty()) entries.push_back(entry);
    return entries;
}

/// A holiday pass counts its tokens, a long pass its points.
std::string scorePictureOf(const std::string& name)
{
    return HolidayPasses::getInstance().find(name) ? ActivityLook::pictureOf(ActivityLook::of(name).motif)
                                                   : "commonpics/commonRewards/any_point.png";
}

} // namespace

// The score picture is worked out from act_name, as the parameter has been moved from by then.
// This relies on act_name being declared before scorePicture_ in the class.
BaseRankDialog::BaseRankDialog(std::string activityName, const Value& passData, const Value& data)
    : CreatorNode("pass_common/ui/rank"), act_name(std::move(activityName)),
      scorePicture_(data["score_picture"].text(scorePictureOf(act_name))),
      isOperateUser(data["isOperateUser"] == true || data["isOperateUser"] == 1),
      hasRanking_(passData["rank_info"].isTable()), view(root().need<ListView>("content")),
      floor_node(root().need("floor_node"))
{
    // Stored before the check for a ranking, so opening the dialog counts even if it closes at
    // once.
    libMM::setIntegerForKey("c_activity_" + std::to_string(ActivityQueries::getActivityID(act_name)) +
                                "_rank_ts",
                            User::getInstance().getNextDayTs());
    if (!hasRanking_) return;
    leader_board = isOperateUser ? entriesOfBoard(passData) : withBands(passData, data["rank_prize_layout"]);

    ActivityLook look = ActivityLook::of(act_name);
    Node& dress = root().need("dress");
    ActivityDress::addBackdrop(dress, look, {672, 1232}, {0, 400}, 520);
    ActivityDress::addMotifs(dress, look, {-226, 530}, 160);
    ActivityDress::addTitle(dress, look, {52, 546}, {370, 100}); // between the frame and the winner's crown
    initLeftTime();
    initTopPlayer(passData.at("rank_info.leader_board"));
    createView();
    if (!isOperateUser) initFloorItem(passData);
    EventCenter::registerObjectEvent(
        EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { hide(); }, *this);
}

void BaseRankDialog::show(double delay)
{
    hasRanking_ ? CreatorNode::show(delay) : hide();
}

// Each header goes in front of its band's first player, at the players before it plus the headers
// already inserted. With the ends 1, 3, 10 and five players the indices are 0, 1 + 1 = 2 and 3 + 2
// = 5, which gives header, 1, header, 2, 3, header, 4, 5.
std::vector<Value> BaseRankDialog::withBands(const Value& passData, const Value& layout)
{
    std::vector<Value> rows = entriesOfBoard(passData);
    // The blank row counts as a player below. With three entries and the ends 3 and 10 it makes
    // four, so the second band gets its header above the blank row.
    if (passData.at("rank_info.focus.placing").number() <= 0)
        rows.push_back({{"nick_name", ""}, {"isHide", true}});
    auto players = std::ssize(rows);
    Value ends = layout ? layout : RankBands::ends();
    int64_t before = 0;
    for (int band = 1; const Value& end : ends.list()) {
        // The first band has its header even on an empty board; later ones need a player beyond
        // the previous end.
        if (band > 1 && before >= players) break;
        rows.insert(rows.begin() + before + band - 1, Value{{"segmentation_placing", band},
                                                            {"first", before + 1},
                                                            {"last", end},
                                                            {"prize_config", passData["rank_prize"][band]}});
        // An end has to be a whole number above the previous one. One that is not still has its
        // header, inserted above, but no band can follow it.
        auto last = end.whole(static_cast<int>(before) + 1, INT32_MAX);
        if (!last) break;
        before = *last;
        ++band;
    }
    return rows;
}

void BaseRankDialog::initLeftTime()
{
    // Both lambdas outlive this method. `finish` refers to the countdown node, which the dialog's
    // tree holds, and `secondsLeft` has its own copy of the name.
    auto& countdown = root().need("time_node").add(std::make_shared<CommonCountDownNode>());
    auto finish = [&countdown] { countdown.time_label().setText("Finished"); };
    if (isOperateUser) return finish();
    auto secondsLeft = [name = act_name] {
        return std::max(0.0, ActivityCenterControl::getInstance().getActivityLeftTime(name));
    };
    countdown.updateWithTime(secondsLeft, finish);
}

// Reads the board itself and not leader_board, where headers would shift the places. A place
// without an icon id has its avatar hidden.
void BaseRankDialog::initTopPlayer(const Value& board)
{
    constexpr float kHeadSizes[] = {104, 92, 86};
    for (int place = 1; place <= 3; ++place) {
        Value entry = board[place];
        std::string number = std::to_string(place);
        Node& avatar = root().need("podium_node.trophy_node.avatar_" + number);
        avatar.setVisible(entry.has("user_icon_id"));
        avatar.need("icon")
            .add(std::make_shared<Avatar>(kHeadSizes[place - 1]))
            .updateHead(entry["user_icon_id"].integer(), 1);
        auto& name = root().need<Label>("podium_node.information_node.place_" + number + ".name_label");
        name.setText(RankItem::getRankDisplayNick(entry));
        LabelTools::createSlideName(name, 180, true);
    }
    ActionTools::floatingBreathNode(root().need("podium_node.trophy_node.avatar_1.crown"));
}

// Headers and players differ in height, so each row is measured by itself. The list counts rows
// from 1 and the vector from 0. leader_board has to stay unchanged from here on, as cells are made
// from it by index.
void BaseRankDialog::createView()
{
    view.setSpacing(kRankPadding, kRankPadding, kRankSpacing);
    view.setBuildRate(3, 10);
    view.setRows(
        static_cast<int>(leader_board.size()),
        [this](int row) { return RankItem::heightOf(leader_board.at(row - 1)); },
        [this](int row, const std::shared_ptr<Node>&) {
            const Value& item = leader_board.at(row - 1);
            auto cell = std::make_shared<RankItem>(item, scorePicture_);
            // Headers are told by their lack of a `nick_name`. The blank row has an empty one and
            // is named as a player.
            cell->setName(item.has("nick_name") ? "player_" + item["placing"].toText()
                                                : "band_" + item["segmentation_placing"].toText());
            return cell;
        });
}

// The pinned row is made from the user's own data, so it exists even if the board doesn't list the
// player. Without a score in `focus` it shows the pass's total tokens.
void BaseRankDialog::initFloorItem(const Value& passData)
{
    User& user = User::getInstance();
    Value focus = passData.at("rank_info.focus");
    Value own = {{"user_id", user.getUserID()},
                 {"nick_name", user.getUserName()},
                 {"user_icon_id", user.getUserIcon()},
                 {"user_frame_id", user.getUserFrame()},
                 {"title", user.getUserTitle()},
                 {"placing", focus["placing"]},
                 {"score", focus["score"].number(passData["total_token"].number())},
                 {"vip", VIPController::getInstance().getVipLevel()}};
    floor_node.add(std::make_shared<RankItem>(own, scorePicture_)).setName("own_row");

    // Adds up heights as the list lays them out: the first row's middle is at 6 + h1 / 2, the
    // second's at 6 + h1 + 5 + h2 / 2. If no row is the player's, ownRowDepth_ stays empty.
    for (float depth = kRankPadding; const Value& item : leader_board) {
        if (RankItem::isOwn(item)) ownRowDepth_ = depth + RankItem::heightOf(item) / 2;
        depth += RankItem::heightOf(item) + kRankSpacing;
    }
    view.onMoved([this] { onUpdateFloorState(); });
    onUpdateFloorState();
}

// Here y is the own row's middle measured upwards from the list's centre, and `reach` is how far a
// whole row can go. In a list 600 high reach is 249: a row at depth 900 with offset 0 has y = -600
// and is pinned at -249, while offset 700 gives y = 100 and hides the pinned one. Without an own
// row y is -height, so the pinned row always stays at the bottom. The clamp needs a list at least
// 102 high.
void BaseRankDialog::onUpdateFloorState()
{
    constexpr float kHalfRow = 51;
    float reach = view.height() / 2 - kHalfRow;
    float y = ownRowDepth_ ? view.height() / 2 - *ownRowDepth_ + view.offset() : -view.height();
    floor_node.setVisible(std::abs(y) > reach);
    floor_node.setPosition(view.x(), view.y() + std::clamp(y, -reach, reach));
}
