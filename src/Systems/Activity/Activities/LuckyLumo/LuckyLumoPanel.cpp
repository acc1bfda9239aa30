/*
 * Keeps a list of planned rows, each a height and a function that builds it, and gives the list
 * view callbacks into that plan. A change of page or height, or a new day, ends in refresh(),
 * which plans the rows again from what the controller holds. The rank beside the tabs takes its
 * own path: updateRank() asks the server, and showRank() paints the values once the answer is in.
 * Places given by the list view count from 1, those in rows_ from 0.
 */
#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoPanel.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/widgets/Gauge.h"
#include "src/Common/Counted.h"
#include "src/Common/FONTS.h"
#include "src/Model/User.h"
#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoController.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonUI/Avatar.h"
#include "src/UI/Banner.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/Known.h"
#include "src/UI/UICommonButton.h"

namespace {

// A mission without a kind or target gets a general line, and a kind not named here reads as a
// count of spins. For example, "win" with target 5 asks for a win on 5 spins.
std::string textOfMission(const Value& mission, bool isDone)
{
    std::string kind = mission["kind"].text();
    double target = mission["target"].number();
    if (kind.empty() || target == 0) return isDone ? "Mission done!" : "Keep spinning!";
    if (kind == "ticket") return counted("Earn {} ticket(s)", target);
    if (kind == "win") return counted("Win on {} spin(s)", target);
    if (kind == "big_win") return counted("Win 3 times your bet on {} spin(s)", target);
    return counted("Spin {} time(s)", target);
}

} // namespace

// Only the rank is requested here. The list has no rows until turnTo(), refresh() or setHeight()
// runs.
LuckyLumoPanel::LuckyLumoPanel(LuckyLumoController& raffle, Node& panel)
    : raffle_(raffle), panel_(panel), tabs_(panel.need("tabs")), list_(panel.need<ListView>("list"))
{
    list_.setSpacing(6, 6, 8);
    tabs_.need<Button>("btn_missions").onClick([this] { turnTo(Page::Missions); });
    tabs_.need<Button>("btn_winners").onClick([this] { turnTo(Page::Winners); });
    tabs_.need<Button>("rank.btn").onClick([this] {
        // The banner waits for the server's answer, so it speaks of the new percentage and not of
        // the one on the tab when it was pressed.
        updateRank([&raffle = raffle_] {
            double behind = raffle.getRankInfo().format_rank_percent;
            Banner::show(behind > 0 ? format("You have more tickets than %.0f%% of all players.", behind)
                                    : "Spin to earn more tickets than others!");
        });
    });
    updateRank();
}

void LuckyLumoPanel::turnTo(Page page)
{
    page_ = page;
    tabs_.need("btn_missions.on").setVisible(page == Page::Missions);
    tabs_.need("btn_winners.on").setVisible(page == Page::Winners);
    refresh();
}

void LuckyLumoPanel::refresh()
{
    rows_.clear();
    page_ == Page::Missions ? addMissions() : addWinners();
    // Both callbacks read rows_ when they are called, not a copy of it. Whoever changes rows_ must
    // therefore call setRows() again, or count and heights no longer fit the rows.
    list_.setRows(
        static_cast<int>(rows_.size()),
        [this](int row) { return rows_[static_cast<size_t>(row - 1)].height; },
        [this](int row, const std::shared_ptr<Node>&) { return rows_[static_cast<size_t>(row - 1)].make(); });
    showRank();
    // Kept for refreshAfterMidnight(), which needs to know on which day the rows' day words were
    // worked out.
    refreshedAt_ = LuckyLumoController::getServerTime();
}

void LuckyLumoPanel::refreshAfterMidnight()
{
    // cross_day is 0 while the last refresh lies on the device's current day, and -86400 on an
    // ordinary next day. Before the first refresh refreshedAt_ is 0, a day in 1970, so this
    // refreshes then too.
    if (LuckyLumoController::toLocalTime(refreshedAt_).cross_day != 0) refresh();
}

// The tabs keep their height and the list takes the rest. A height of 600 puts the tabs at 600 / 2
// - 46 = 254 and gives the list 600 - 92 - 14 = 494 at -40.
void LuckyLumoPanel::setHeight(float height)
{
    constexpr float kTabs = 92;
    panel_.need("bg").setSize({panel_.need("bg").width(), height});
    tabs_.setPosition(0, height / 2 - kTabs / 2);
    list_.setSize({list_.width(), height - kTabs - 14});
    list_.setPosition(0, -kTabs / 2 + 6);
    refresh();
}

std::shared_ptr<Node> LuckyLumoPanel::makeRow(const std::string& layout) const
{
    return CreatorUITools::getInstance().createUi(raffle_.getUiPath(layout));
}

// A notice without a button has its text centred; one with a button needs a dialogKey too, as the
// press opens that dialog. The row is built later, so the text is captured by value, but the two
// pointers are kept as they are and must outlive the row. String literals do.
void LuckyLumoPanel::addNotice(const std::string& text, const char* button, const char* dialogKey)
{
    rows_.push_back({116, [this, text, button, dialogKey] {
                         auto row = makeRow("notice");
                         row->setName(dialogKey ? "collect_row" : "notice_row");
                         auto& label = row->need<Label>("root.text");
                         label.setText(text);
                         if (!button) {
                             label.setPosition(0, 0);
                             label.setAlign(HAlign::Center, VAlign::Center);
                             return row;
                         }
                         UICommonButton::create(
                             row->need("root.collect_node"),
                             {button, [this, dialogKey] { raffle_.openDialogByKey(dialogKey); }, 3});
                         return row;
                     }});
}

// --- Missions ---

void LuckyLumoPanel::addMissions()
{
    // The order of the rows puts what can be collected first: a prize from a draw, the button for
    // all missions, the finished missions, then the current and the locked ones. A single finished
    // mission has its own button, so the one for all needs at least two.
    auto [complete, current, locked] = raffle_.getMissions();
    if (raffle_.isExistRafflePrize()) addNotice("You have won in a draw!", "COLLECT", "COLLECT_JP_DIALOG");
    if (complete.size() > 1)
        addNotice(format("%d missions are done.", static_cast<int>(complete.size())), "ALL",
                  "COLLECT_ALL_DIALOG");
    auto add = [this](const Value& mission, bool isWaiting, bool isCurrent) {
        // The mission is captured by value because the three lists are local and gone when the row
        // is built.
        rows_.push_back({isCurrent ? 126.f : 116.f, [this, mission, isWaiting, isCurrent] {
                             return makeMission(mission, isWaiting, isCurrent);
                         }});
    };
    for (const Value& mission : complete) add(mission, true, false);
    if (current) add(current, false, true);
    for (const Value& mission : locked) add(mission, false, false);
}

// The two flags give three looks: waiting has a collect button, current has a mark and a gift, and
// neither means locked and dimmed. addMissions() never sets both.
std::shared_ptr<Node> LuckyLumoPanel::makeMission(const Value& mission, bool isWaiting, bool isCurrent) const
{
    auto row = makeRow("mission");
    row->setName("mission_" + mission["number"].toText());
    Node& parts = row->need("root");
    CommonRewardLayout::fill(parts.need("prize"), Rewards::described(mission["reward"]),
                             {.cell = {.size = 96}, .spacing = 0, .maxWidth = 170});
    parts.need<Label>("text").setText(textOfMission(mission, isWaiting));
    double done = mission["progress"].number(), target = mission["target"].number();
    // The divisor is at least 1, so a target of 0 does not divide by zero. Progress 30 of 40 gives
    // 75.
    parts.need<Gauge>("progress.bar").setPercentage(100 * done / std::max(1.0, target));
    Known::showCount(parts.need<Label>("progress.count"), done,
                     mission.has("progress") ? mission["target"] : Value());
    parts.need("current").setVisible(isCurrent);
    parts.need("gift").setVisible(isCurrent);
    parts.need("lock").setVisible(!isCurrent && !isWaiting);
    if (!isCurrent && !isWaiting) parts.setOpacity(170);
    if (isWaiting)
        UICommonButton::create(parts.need("collect_node"),
                               {"COLLECT",
                                [this, number = mission["number"]] {
                                    raffle_.openDialogByKey("COLLECT_GIFT_DIALOG", {{"number", number}});
                                },
                                3});
    return row;
}

// --- Winners ---

void LuckyLumoPanel::addWinners()
{
    const Value& draws = raffle_.getRaffleRecords();
    // Records are read from the last place to the first, and empty ones add no heading.
    for (int place = static_cast<int>(draws.length()); place > 0; --place) {
        Value draw = draws[place];
        if (draw.empty()) continue;
        // The local time is worked out now and not when the row is built, so "TODAY" stays as it
        // was at the last refresh. This is why the rows must be renewed after midnight.
        rows_.push_back({40, [this, held = LuckyLumoController::toLocalTime(draw["draw_slot"].integer())] {
                             auto row = makeRow("draw");
                             row->need<Label>("root.date").setText(held.day() + " " + held.time);
                             return row;
                         }});
        for (const Value& winner : draw["records"].list())
            rows_.push_back({80, [this, winner] { return makeWinner(winner); }});
    }
    // Reached with no rows when there are no records, or only empty ones.
    if (rows_.empty()) addNotice("The next draw's winners appear here. Good luck!");
}

std::shared_ptr<Node> LuckyLumoPanel::makeWinner(const Value& winner) const
{
    auto row = makeRow("winner");
    Node& parts = row->need("root");
    parts.need("avatar")
        .add(std::make_shared<Avatar>(62.f))
        .updateHead(winner["user_icon_id"].integer(), winner["user_frame_id"].integer());
    // The player's own row shows "YOU" in green instead of the nickname.
    bool isPlayer = winner["user_id"] == User::getInstance().getUserID();
    parts.need<Label>("name").setText(isPlayer ? "YOU" : winner["nick_name"].text());
    if (isPlayer) parts.need("name").setColor(Color::hex(0x7CFF9A));
    parts.need<Sprite>("tag").setPicture(
        raffle_.getPicturePath("tag_" + winner["prize_type"].text("minor") + ".png"));
    parts.need<Label>("coins").setText(FONTS::format(winner["prize_amount"].number(), false, false, 3));
    return row;
}

// --- Rank ---

void LuckyLumoPanel::updateRank(std::function<void()> shown)
{
    // The answer may come after the screen has closed. The handle to the panel's node is tested
    // before anything of this object is touched, and without the node neither the rank nor `shown`
    // runs.
    raffle_.requestGetPassRanking([this, shown, panel = Handle<Node>(panel_)] {
        if (!panel) return;
        showRank();
        if (shown) shown();
    });
}

void LuckyLumoPanel::showRank() const
{
    // Paints what the controller holds and asks for nothing. A percent of 63 reads "> 63%", and 0
    // reads "RANK" with the words hidden; stage 2 picks medal_2.png.
    auto [percent, stage] = raffle_.getRankInfo();
    tabs_.need<Sprite>("rank.medal").setPicture(raffle_.getPicturePath(format("medal_%d.png", stage)));
    tabs_.need<Label>("rank.percent").setText(percent > 0 ? format("> %.0f%%", percent) : "RANK");
    tabs_.need("rank.words").setVisible(percent > 0);
}
