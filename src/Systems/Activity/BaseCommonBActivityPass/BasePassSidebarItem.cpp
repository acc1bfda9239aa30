/*
 * Decides when a pass's icon shows one of its bubbles. Events of the pass and the store lead to
 * updateTipData, which compares the present level and tokens with those recorded last and keeps
 * the bubble that results. The end of a spin takes this bubble, hands it to the sidebar and sets
 * its mark, so that it is not chosen again for the same activity id.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/BasePassSidebarItem.h"

#include "engine/widgets/Button.h"
#include "rules/Pass/HolidayPassRows.h"
#include "src/Common/CurrentScene.h"
#include "src/Event/EventCenter.h"
#include "src/Model/DataCenter.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/ActivityQueries.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassEvents.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassRewardItem.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassTokens.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"

// The progress at creation is the baseline for the first event. If it can't be read yet, the next
// update only records and shows no bubble.
BasePassSidebarItem::BasePassSidebarItem(const std::string& name)
    : SidebarItem(name), FPassActId(ActivityQueries::getActivityID(name))
{
    recordCommonPassData();
}

void BasePassSidebarItem::_addListener()
{
    namespace Told = EVENTNAMES::ACTIVITY_B;
    auto listen = [this](const char* event, std::function<void(const Value&)> listener) {
        EventCenter::registerObjectEvent(event, std::move(listener), *this);
    };
    for (const char* event : {EVENTNAMES::STORE::COLLECT_STORE, Told::COLLECT_PASS, Told::BUY_PASS})
        listen(event, [this](const Value&) { updateWithData(); });
    listen(Told::COLLECT_TOKEN, [this](const Value& data) {
        data["from"] == "theme_spin" ? updateTipData() : updateWithData(); // a spin's have yet to jump in
    });
    listen(Told::REFRESH_SIDEBAR_RED, [this](const Value&) { updateBaseRedPoint(); });
    listen(Told::REFRESH_RANK, [this](const Value& ranking) {
        // A ranking without an id falls back to this pass's own and so refreshes it too.
        if (ranking["id"].number(FPassActId) == FPassActId) refreshRankView(ranking);
    });
    listen(EVENTNAMES::THEME::SYSTEM_SPIN_END, [this](const Value&) { showBaseSideTip(); });
}

void BasePassSidebarItem::setBoxBtnEnable(bool spin_or_feature)
{
    if (isTemp) return;
    disable = spin_or_feature;
    root().need<Button>("enter_btn").setEnabled(!disable);
    root().setColor(disable ? Color{224, 224, 224} : Color{255, 255, 255});
}

void BasePassSidebarItem::updateWithData()
{
    SidebarItem::updateWithData();
    updateTipData();
}

// --- Bubbles ---

void BasePassSidebarItem::updateTipData()
{
    // The check reads the recorded progress, so it has to run before the recording. The other way
    // round, nothing would ever look new.
    FBasePassSideTipType = checkShowCommonPassTip();
    recordCommonPassData();
}

std::optional<BasePassSidebarItem::Progress> BasePassSidebarItem::readProgress() const
{
    Value state = DataCenter::get("user.activity_data")[std::to_string(FPassActId)];
    if (!state["level"] || !state["token"]) return {};
    return Progress{state["level"].number(), state["token"].number()};
}

void BasePassSidebarItem::recordCommonPassData()
{
    // Moves the last record to FPreRecordCommonPassData in the same step. An unreadable state is
    // recorded as empty.
    FPreRecordCommonPassData = std::exchange(FRecordCommonPassData, readProgress());
}

std::optional<BasePassSidebarItem::Bubble> BasePassSidebarItem::checkShowCommonPassTip() const
{
    constexpr Bubble kFirst{PassTip::FirstToken, PassTokens::kFirstTokens},
        kMid{PassTip::Rewards, PassTokens::kHalfWay}, kEnd{PassTip::Rewards, PassTokens::kLastLevel};
    auto isNew = [this](const Bubble& bubble) { return libMM::getIntegerForKey(keyOf(bubble)) == 0; };
    std::optional<Progress> now = readProgress(), before = FRecordCommonPassData;
    if (!CurrentScene::inTheme() || !now || !before) return {};
    // New tokens are tested first, so this bubble wins even if they have raised the level as well.
    if (now->token > before->token && isNew(kFirst)) return kFirst;
    if (now->level <= before->level || getCanCollectPass() == 0) return {};
    // The comparison is >=, so a gain that jumps past this level still counts. On the last level,
    // too, the half-way bubble goes first while its mark is unset.
    if (now->level >= HolidayPassRows::kRankLevel && isNew(kMid)) return kMid;
    if (now->level >= HolidayPassRows::kLevels && isNew(kEnd)) return kEnd;
    return {};
}

void BasePassSidebarItem::showBaseSideTip()
{
    // Takes the bubble out of the field, so that the end of the next spin doesn't show it again.
    std::optional<Bubble> bubble = std::exchange(FBasePassSideTipType, std::nullopt);
    if (!bubble) return;
    showCommonPassTip(bubble->type); // before the mark is set, which keeps a tap from opening the pass
    libMM::setIntegerForKey(keyOf(*bubble), 1);
}

void BasePassSidebarItem::showCommonPassTip(PassTip type) const
{
    ActivitySidebarController::getInstance().addTips(activityName, {{"tip_type", type}});
}

std::shared_ptr<Node> BasePassSidebarItem::createRewardItem(const FlyItem& prize)
{
    return PassRewardItem::create(prize);
}
