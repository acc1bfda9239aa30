/*
 * Holds the tables of activities that may greet the player with a popup, and the rules that decide
 * when. Sign-in rows can carry a function that gets the verdict so far and returns the final one.
 * Passes, reward-theme events and one-plus-one offers decide through their activity's controller,
 * looked up anew at each call and tested for null. The check methods only answer, while their
 * partners open or queue a dialog; the functions of the sign-in rows may do both.
 */
#include "src/Common/ServerClock.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/ActivityController.h"
#include "src/UI/Popup/PopupController.h"

namespace ActivityTables {

namespace {

// The lowest level at which the entrances and shops of the sign-in table come up; level 99 is
// refused, level 100 passes.
constexpr int kHolidayLevel = 100;

// Reads one field of an activity's stored state: for 5005602 and "is_sign", the field "is_sign" of
// "user.activity_data.5005602".
Value stateField(int id, const char* field)
{
    return DataCenter::get("user.activity_data." + std::to_string(id))[field];
}

/// Once a day.
bool isEntranceDue(int id, bool isDue)
{
    std::string key = std::to_string(id) + "_enter_everyday_pop";
    // The server's time is divided by 1000 to match the unit of the stored mark. Each activity has
    // its own key, such as "5005201_enter_everyday_pop", so one entrance doesn't use up another's
    // day.
    bool isNewDay = ServerClock::getNewServerTime() / 1000 > libMM::getTimeForKey(key, libMM::kDay);
    if (!isDue || !isNewDay || User::getInstance().getLevel() < kHolidayLevel) return false;
    // Written only once every condition holds, so a refusal for level or for `isDue` leaves the
    // day unused. A true answer does use it up: asking a second time to double-check would get
    // false.
    libMM::setIntegerForKey(key, User::getInstance().getNextDayTs());
    return true;
}

// Keeps no mark of its own, unlike the entrances: the shop stays due for as long as the state's
// "is_sign" equals 0.
bool isShopDue(int id, bool isDue)
{
    return isDue && User::getInstance().getLevel() >= kHolidayLevel && stateField(id, "is_sign") == 0;
}

// Passes the verdict through unchanged and uses the call to queue a second popup. That happens
// even when the sign-in itself isn't due, because `isDue` isn't looked at.
bool offerHalloweenFrame(int id, bool isDue)
{
    if (stateField(id, "frame_activated") == 1)
        PopupController::getInstance().addDialogToPopupTail("halloween_sign_2025_select_popup");
    return isDue;
}

ActivityController* controllerOfPackage(const char* name)
{
    return ActivityCenterControl::getInstance().getPackageController(name);
}

// Events in a package and built-in ones are found through different lookups, so a wrong flag in
// the table would search the wrong one. The result may be null, and callers test it.
ActivityController* controllerOfEvent(const RewardThemeAct& event)
{
    return event.isInPackage ? controllerOfPackage(event.ActivityName)
                             : ActivityCenterControl::getInstance().getController(event.ActivityName);
}

// A popup key that is already waiting isn't added again, so repeated checks can't stack the same
// dialog.
void queueOnce(const char* popupKey)
{
    auto& popups = PopupController::getInstance();
    if (!popups.checkPopupListHasAct(popupKey)) popups.addDialogToPopupTail(popupKey);
}

} // namespace

// --- Sign-ins, and the entrances and shops that greet the player like them ---

const std::vector<SignAct>& SignActConfig()
{
    // The optional third column settles whether the row is due. Entrances use isEntranceDue, shops
    // isShopDue, and one sign-in has its own function; the other sign-ins name none. The rows are
    // built at the first call and shared afterwards, so the returned reference stays valid.
    static const std::vector<SignAct> rows = {
        {5003104, "valentine_day_sign_popup"},
        {5003204, "st_patricks_sign_popup"},
        {5003304, "easter_day_sign_main_popup"},
        {5003704, "mother_day_sign_popup"},
        {5003804, "daily_voyage_sign_popup"},
        {5003904, "father_day_sign_popup"},
        {5004104, "independence_day_sign_popup"},
        {5004204, "daily_gift_sign_popup"},
        {5004304, "balloon_day_sign_popup"},
        {5004604, "labor_day_sign2_popup"},
        {5004704, "mid_autumn_sign_popup"},
        {5004804, "beer_sign_popup"},
        {5004904, "circus_carnival_sign_popup"},
        {5005104, "halloween_sign_2025_popup", offerHalloweenFrame},
        {5005304, "thanksgiving_sign_2025_popup"},
        {5005404, "shopping_sign_popup"},
        {5005504, "christmas_sign_2025_popup"},
        {5005704, "new_year_sign_2026_popup"},
        {5006004, "valentine_day_sign_2025_popup"},
        {5006104, "spring_festival_sign_2026_popup"},
        {5006204, "sp_day_sign_2026_popup"},
        {5006304, "easter_day_sign_main_2026_popup"},
        {5007604, "independence_day_sign_2026_popup"},
        {5005201, "veterans_day_enter", isEntranceDue},
        {5005601, "boxing_enter", isEntranceDue},
        {5005901, "ski_fun_enter", isEntranceDue},
        {5006901, "mother_day_enter_2026", isEntranceDue},
        {5007701, "xmax_july_enter_2026", isEntranceDue},
        {5007801, "confetti_day_enter_2026", isEntranceDue},
        {5008201, "summer_carnival_enter_2026", isEntranceDue},
        {5008301, "beer_festival_enter_2026", isEntranceDue},
        {5008401, "labor_day_enter_2026", isEntranceDue},
        {5008701, "moon_festival_enter_2026", isEntranceDue},
        {5005602, "boxing_shop", isShopDue},
        {5005902, "ski_festival_shop", isShopDue},
        {5006602, "feast_day_shop_2026", isShopDue},
        {5006902, "mother_day_shop_2026", isShopDue},
        {5007002, "maritime_day_shop", isShopDue},
        {5007302, "father_day_shop_2026", isShopDue},
        {5007702, "xmax_july_shop_2026", isShopDue},
        {5007802, "confetti_day_shop_2026", isShopDue},
        {5008202, "summer_carnival_shop_2026", isShopDue},
        {5008302, "beer_festival_shop_2026", isShopDue},
        {5008402, "labor_day_shop_2026", isShopDue},
        {5008702, "moon_festival_shop_2026", isShopDue},
    };
    return rows;
}

// --- Passes ---

const std::vector<HolidayPass>& HolidayPassConfig()
{
    // The name is also the key by which the two methods below find the pass's controller, so it
    // must match the package's name exactly.
    static const std::vector<HolidayPass> rows = {
        {5003903, "father_day_pass"},
        {5004103, "independence_day_pass"},
        {5004203, "summer_pass"},
        {5004303, "balloon_day_pass"},
        {5004603, "labor_day_pass2"},
        {5004703, "mid_autumn_pass"},
        {5008703, "mid_autumn_pass_2026"},
        {5004803, "beer_pass"},
        {5004903, "circus_carnival_pass"},
        {5005103, "halloween_pass_2025"},
        {5005703, "new_year_pass_2025"},
        {5006003, "valentine_day_pass_2025"},
        {5005303, "thanksgiving_pass_2025"},
        {5005403, "shopping_pass"},
        {5005503, "christmas_pass_2025"},
        {5007603, "independence_day_pass_2026"},
        {5007803, "confetti_day_pass_2026"},
        {5008203, "summer_carnival_pass_2026"},
        {5008303, "beer_festival_pass_2026"},
        {5008403, "labor_day_pass_2026"},
    };
    return rows;
}

// Without a controller the answer is false. The origin is handed on so that the controller can
// tell this automatic check from others.
bool HolidayPass::CheckShowNotify() const
{
    auto* pass = controllerOfPackage(ActivityName);
    return pass && pass->checkShowNotifyDialog(Origin::kAutoPop);
}

// Looks the controller up again rather than relying on an earlier CheckShowNotify, so calling it
// alone does nothing when there is no controller.
void HolidayPass::ShowNotifyDialog() const
{
    if (auto* pass = controllerOfPackage(ActivityName))
        pass->showPassNotifyDialog({{"from", Origin::kAutoPop}});
}

// --- Events with a reward theme ---

const std::vector<RewardThemeAct>& RewardThemeActAutoPopConfig()
{
    // These name the third column, which picks the lookup in controllerOfEvent. After it come the
    // main dialog, the optional tip dialog and the optional needsTimeLeft. Rows without a tip
    // dialog, such as "gow_act", can't give a reminder, but can still resume a feature.
    constexpr bool kInPackage = true, kBuiltIn = false;
    // clang-format off
    static const std::vector<RewardThemeAct> rows = {
        {5006102, "spring_festival_mini_game_2026", kBuiltIn, "SpringFestival_MainDialog"},
        {50071, "genie_treasure", kBuiltIn, "Genie_Treasure_Game_MainDialog", "Genie_Treasure_Game_TipDialog", true},
        {50058, "joyful_harvest", kBuiltIn, "Joyful_Harvest_Game_MainDialog", "Joyful_Harvest_Game_TipDialog", true},
        {5004902, "circus_carnival_game", kBuiltIn, "Circus_Carnival_Game_MainDialog", "Circus_Carnival_Game_TipDialog", true},
        {5004702, "moon_mini_game", kInPackage, "Moon_MainDialog"},
        {5003302, "easter_mini_game", kInPackage, "Easter_Mini_Game_MainDialog", "Easter_Mini_Game_TipDialog"},
        {5002902, "gow_act", kInPackage, "GOW_MainDialog"},
        {5006202, "lucky_clover_mini_game", kBuiltIn, "LuckyClover_Mini_Game_MainDialog", "LuckyClover_Mini_Game_TipDialog", true},
        {5007602, "independence_day_mini_game_2026", kBuiltIn, "IndependenceDay_MainDialog"},
    };
    // clang-format on
    return rows;
}

// An unfinished feature rules the reminder out, since ResumeFeaturePop then brings up the main
// dialog itself. A main dialog that is already in the popup list rules it out too.
bool RewardThemeAct::RemindPlayAutoPop() const
{
    auto* event = controllerOfEvent(*this);
    // Back from its theme, the player finds the event's board open.
    return tipDialog && event && event->checkRemindPlay() && !event->checkResumeFeature() &&
           !PopupController::getInstance().checkPopupListHasAct(mainDialog);
}

void RewardThemeAct::RemindPlayPop() const
{
    if (tipDialog) queueOnce(tipDialog);
}

bool RewardThemeAct::ResumeFeatureAutoPop() const
{
    auto* event = controllerOfEvent(*this);
    return event && event->checkResumeFeature();
}

void RewardThemeAct::ResumeFeaturePop() const
{
    auto* event = controllerOfEvent(*this);
    // With needsTimeLeft, as for "genie_treasure", the dialog is queued only while the event is
    // active. "easter_mini_game" leaves it out, so its feature can be resumed even when that check
    // would fail.
    if (event && (!needsTimeLeft || event->checkIsActActive())) queueOnce(mainDialog);
}

// --- One plus one free ---

bool OnePlusOne::checkActHasValidCollectData() const
{
    // The download is checked before the controller is asked about its data, so an activity that
    // isn't downloaded answers false without that question.
    auto* offer = controllerOfPackage(ActivityName);
    return offer && ActivityPackages::isActivityDownloaded(ActivityName) &&
           offer->checkActHasValidCollectData();
}

void OnePlusOne::showActPopup(Once<Value> callback) const
{
    // Opening goes through the promo lookup, whereas the check above uses the package lookup. The
    // callback is moved into the dialog call, so it mustn't be used here afterwards.
    auto* offer = ActivityCenterControl::getInstance().getPromoController(ActivityName);
    if (offer && ActivityPackages::isActivityDownloaded(ActivityName))
        offer->openPromoDialog({}, std::move(callback));
}

} // namespace ActivityTables
