/*
 * Supplies three chain steps that run in order: shared jackpot, event points, challenge token. A
 * step has to call `next` or hand it to something that will, or the chain stands still. Only the
 * jackpot may hold the chain, while its dialog is fetched and shown; the other two call `next`
 * before they return.
 */
#include "src/SlotGameTheme/Managers/PreResultSteps.h"

#include "engine/core/Log.h"
#include "src/Common/ClassRegistry.h"
#include "src/Ports/Challenge.h"
#include "src/Ports/Packages.h"
#include "src/Ports/Services.h"
#include "src/Ports/Sidebar.h"
#include "src/SlotGameTheme/Managers/SpinActivity.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/UI/Popup/PopupController.h"

namespace {

void showJackpot(const std::string& dialog, const Value& record, const Once<>& next)
{
    // The dialog gets `next` and goes on with the chain itself. If none can be made, `next` is
    // called here instead.
    auto made = ClassRegistry::create<CreatorNode>(dialog, record, next);
    made ? made->show() : next();
}

/// A jackpot that all themes share. The dialogs lie in packages of their own.
void collectThemeCommonJP(const Once<>& next)
{
    const SlotDataManager& data = SlotDataManager::getInstance();
    Value usual = data.getRetData()["usual_jp"];
    Value ultimate = data.getRetData()["ultimate_jp"]["disconnection"];
    // One jackpot is shown, and the ultimate one goes first: with wins of 500 there and 200 in
    // usual_jp, the record holds the 500.
    Value won = ultimate["jp_win"].toNumber() > 0 ? ultimate : usual;
    if (won["jp_win"].toNumber() <= 0) return next();
    if (data.getIsLoungeTheme()) Ports::Sidebar::collapseSidebarAndDismissTips();
    // A deep copy, so that the fields added below do not end up in the spin's result.
    Value record = won.deepCopy();
    record.set("bet", data.getCurBet());
    record.set("themeid", data.getThemeId());
    record.set("isUnlocked", data.getCurBet() >= data.getJpUnlockBet());

    std::string season = Services::value("ultimateJackpotCtl.getSeasonResourceKey").text();
    // Without a season, or while the ultimate jackpot is not open, the wheel dialog shows the win,
    // whichever of the two records it came from.
    if (season.empty() || Services::isTrue("ultimateJackpotCtl.notOpen"))
        return showJackpot("theme_jackpot_wheel/JackpotWheelDialog", record, next);
    // Whether the packages arrived is ignored: the dialog is tried either way, and showJackpot
    // goes on if it cannot be made.
    auto fetched = [season, record, next](bool) { showJackpot(season + "/JackpotMainDialog", record, next); };
    constexpr int kHighest = 1;
    PopupController::getInstance().waitForPackages({{"system", season, kHighest}}, false, fetched);
}

void checkActPoint(const Once<>& next)
{
    for (const SpinActivity* activity : SpinActivity::activityConfigs())
        if (SpinActivity::takesPart(activity->key))
            errors::guard(activity->key.c_str(), activity->onCheckSpin);
    if (Services::isTrue("UserBackController.isUserBack4") &&
        Services::isTrue("UserBackController.canShowSidebar") &&
        Ports::Packages::isHere({"system", "user_back_4"}))
        Services::tell("UserBackController4.onCheckSpin");
    next();
}

void collectActivityTokens(const BaseSlotControl& theme, const Once<>& next)
{
    using namespace Ports::Challenge;
    constexpr int kSpinMission = 102; // the other type flies its token while a big win is shown
    if (hasDownloadEnd() && isCanGetToken() && getMissionType() == kSpinMission && canShowToken()) {
        // The flag is set before the token is tried. `next` is not passed along, so the chain does
        // not wait for the token.
        setTokenShowFlag(kTokenShown);
        tryCollectToken(theme.takePrizePlace());
    }
    next();
}

} // namespace

std::vector<Chain::Step> preResultSteps(BaseSlotControl& theme)
{
    return {
        {"collectThemeCommonJP", collectThemeCommonJP},
        {"checkActPoint", checkActPoint},
        {"collectActivityTokens", std::bind_front(collectActivityTokens, std::cref(theme))},
    };
}
