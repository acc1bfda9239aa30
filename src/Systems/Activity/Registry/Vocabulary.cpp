/*
 * Implements the parts from which activity rows are put together. The factories return closures: a
 * lock turns a row into a level or kHidden, and a tap turns a touch into a popup, a service call
 * or a controller's dialog. They nest, with the outer one choosing or changing the request before
 * it calls the inner one, so the order of nesting matters. Popup taps end in open, and taps for a
 * controller find it through controllerOf. State, clock and controllers are read when a closure
 * runs, not when the row is built.
 */
#include "src/Systems/Activity/Registry/Vocabulary.h"

#include "engine/core/Text.h"
#include "src/Common/ServerClock.h"
#include "src/Common/ThemeIds.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Event/EventCenter.h"
#include "src/Model/libMM.h"
#include "src/Ports/Collection.h"
#include "src/Ports/Services.h"
#include "src/Ports/Store.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/ActivityController.h"
#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/UI/Popup/PopupController.h"

namespace ActivityRows {

namespace {

void openWith(const Row& row, bool isAtOnce, const char* popupKey, const TouchRequest& request)
{
    // Only the request's `data` reaches the popup, not the params beside it. A popup that must
    // know its origin therefore needs a `from` inside the data.
    open(row, isAtOnce ? OpenStyle::AtOnce : OpenStyle::Tail, popupKey, request.params["data"],
         request.callback);
}

Tap withDataField(const char* field, const Value& value, Tap tap)
{
    // The field is set before the inner tap runs, so the innermost wrapper wins: toldFrom("a",
    // toldFrom("b", tap)) ends with "b".
    return [field, value, tap = std::move(tap)](const Row& row, const TouchRequest& request) {
        request.data().set(field, value);
        tap(row, request);
    };
}

/// A tap that needs the row's controller.
Tap tapOf(Owner owner, void (*tap)(ActivityController&, const TouchRequest&))
{
    // Without a controller the touch ends here and the callback is not used. The tap is a plain
    // function pointer, so a lambda passed for it must capture nothing.
    return [owner, tap](const Row& row, const TouchRequest& request) {
        if (ActivityController* controller = controllerOf(row, owner)) tap(*controller, request);
    };
}

} // namespace

// --- Locks ---

Lock level(double number)
{
    return [number](const Row&) { return number; };
}

Lock rookie(double number)
{
    return when([] { return !Services::isTrue("rookieRichesRushCtl.isAvailable"); }, number);
}

Lock when(Row::Test test, double number)
{
    // The test runs each time the lock is asked, so the row can appear or vanish while the program
    // runs.
    return [test = std::move(test), number](const Row&) { return test() ? number : kHidden; };
}

Lock whenService(const char* question, double number)
{
    return when([question] { return Services::isTrue(question); }, number);
}

StateTest is(const char* field, double value)
{
    return [field, value](const Value& state) { return state[field] == value; };
}

StateTest isEmptyList(const char* field)
{
    // A missing field, or one that is not a table, does not count as an empty list; only a list
    // that is there and has nothing in it does.
    return [field](const Value& state) { return state[field].isTable() && state[field].empty(); };
}

Lock until(StateTest isDone, Lock lock)
{
    return [isDone = std::move(isDone), lock = std::move(lock)](const Row& row) {
        Value state = row.state();
        // The `||` binds tighter than the `?:`, so either condition hides the row. The empty state
        // is checked first and never reaches isDone; a null isDone is skipped, which leaves only
        // the check for a state.
        return state.empty() || (isDone && isDone(state)) ? kHidden : lock(row);
    };
}

Lock until(StateTest isDone, double number)
{
    return until(std::move(isDone), level(number));
}

Lock unless(StateTest isDone, double number)
{
    // The test must be callable, since an empty std::function throws when called, and it must cope
    // with an empty state, which until would have caught.
    return [isDone = std::move(isDone), number](const Row& row) {
        return isDone(row.state()) ? kHidden : number;
    };
}

Lock serverLevel(double otherwise)
{
    return [otherwise](const Row& row) { return row.state()["unlock_lv"].number(otherwise); };
}

Lock whilePrizesLast(double otherwise)
{
    // With `otherwise` 10, a state with prizes and `unlock_lv` 25 gives 25, and one with prizes
    // but no `unlock_lv` gives 10. An empty `prize_list` or a missing state hides the row, so
    // `otherwise` does not stand in for a missing state.
    return until(isEmptyList("prize_list"), serverLevel(otherwise));
}

Lock dealState(int state, double number)
{
    // A crazy deal lets through the rows of every state: in state 5 a row for state 2 is seen too.
    // Without one, only the row for state 5 is.
    return when([state] { return Ports::Store::getDealState() == state || isCrazyDealOffered(); }, number);
}

bool isCrazyDealOffered()
{
    int state = Ports::Store::getDealState();
    // Both ends count: states 2 and 7 pass, while 1 and 8 do not, even if the store reports a
    // crazy deal.
    return Ports::Store::isCrazyDeal() && state >= 2 && state <= 7;
}

bool isMoneyBankCountingDown()
{
    return !Services::isTrue("moneyBankCtl.getHasPromoActivityEnabled") &&
           Services::isTrue("moneyBankCtl.getClearCountDownState");
}

Lock moneyBankLevel(double withSavings)
{
    return [withSavings](const Row&) {
        if (!Services::value("moneyBankCtl.getMoneyBankData").empty()) return withSavings;
        // 17 serves when the configuration gives no number.
        return Services::value("NewUserLevelConfig.money_bank").number(17);
    };
}

bool isBarredTheme(const Value& themeId)
{
    return LoginControl::getInstance().userIPError() &&
           ThemeIds::checkIsZRVThemeID(ActivityQueries::idOf(themeId));
}

// --- Packages ---

std::function<std::string()> albumSeasonPackage(const char* name)
{
    // Asked again at each call, so the package follows the season; the plain name serves while the
    // season has no key.
    return [name] { return Ports::Collection::getSeasonResourceKey(name).value_or(name); };
}

// --- Controllers ---

ActivityController* controllerOf(const Row& row, Owner owner)
{
    auto& hub = ActivityCenterControl::getInstance();
    if (owner == Owner::Game) return hub.getController(row.name);
    if (owner == Owner::Package) return hub.getPackageController(row.name);
    // Promo goes straight to the promo controller. PromoIfAll, the only owner left at this point,
    // gets null until the activity counts as downloaded.
    return owner == Owner::Promo || hub.isActivityDownloaded(row.name) ? hub.getPromoController(row.name)
                                                                       : nullptr;
}

Lock ifBuilt(Lock lock)
{
    return [lock = std::move(lock)](const Row& row) {
        // The inner lock runs only when the controller exists, so it may rely on it.
        return controllerOf(row, Owner::Game) ? lock(row) : kHidden;
    };
}

Lock ifPresent(const char* module, Lock lock)
{
    // The closure owns the joined text: "shopCtl" is asked as "shopCtl.isPresent".
    return [question = std::string(module) + ".isPresent", lock = std::move(lock)](const Row& row) {
        return Services::isTrue(question) ? lock(row) : kHidden;
    };
}

Lock withData(Owner owner, double before, double number)
{
    // With `before` 5 and `number` 20, the level is 5 without a controller, kHidden while the
    // controller's data is empty, and 20 once it has some.
    return [=](const Row& row) {
        ActivityController* controller = controllerOf(row, owner);
        if (!controller) return before;
        return controller->isEmptyData() ? kHidden : number;
    };
}

// --- Taps ---

bool hasEventsCenterPopup()
{
    return PopupController::getInstance().getPopupDialogConfig(kEventsCenterPopup) != nullptr;
}

void open(const Row& row, OpenStyle how, std::string_view popupKey, const Value& data, Once<Value> callback)
{
    // For a row named "abc", the key "@_main" becomes "abc_main"; a key without "@" stays as it
    // is.
    std::string key = replaceAll(std::string(popupKey), "@", row.name);
    // Must come before the popup is opened, and with the key already expanded, because the next
    // call opens that same key.
    ActivityCenterControl::getInstance().preparePopup(row.name, key);
    PopupController::getInstance().open(how, key, data, std::move(callback));
}

Tap tail(const char* popupKey)
{
    return
        [popupKey](const Row& row, const TouchRequest& request) { openWith(row, false, popupKey, request); };
}

Tap direct(const char* popupKey)
{
    return
        [popupKey](const Row& row, const TouchRequest& request) { openWith(row, true, popupKey, request); };
}

Tap directWithoutData(const char* popupKey)
{
    return [popupKey](const Row& row, const TouchRequest&) { open(row, OpenStyle::AtOnce, popupKey); };
}

Tap storeDirect(const char* popupKey)
{
    return [popupKey](const Row& row, const TouchRequest& request) {
        openWith(row, request.isFrom(Origin::kStore), popupKey, request);
    };
}

Tap festivalDirect(const char* popupKey)
{
    return [popupKey](const Row& row, const TouchRequest& request) {
        if (request.isFrom(Origin::kFestival)) return open(row, OpenStyle::AtOnce, popupKey);
        openWith(row, false, popupKey, request);
    };
}

Tap overStore(const char* popupKey)
{
    return [popupKey](const Row& row, const TouchRequest& request) {
        openWith(row, PopupController::getInstance().getDialogByKey("store_main_popup") != nullptr, popupKey,
                 request);
    };
}

void newSlotThemeMainTouchFunc(const Row& row, const TouchRequest& request)
{
    constexpr const char* kPopup = "new_slot_theme_promo";
    Value data = request.data();
    if (!data.has("act_id")) data.set("act_id", request.params["act_id"]);
    // An automatic popup overrides a `from` that is already there; otherwise an existing one
    // stays, and only a missing one becomes the lobby.
    if (request.isFrom(Origin::kAutoPop)) data.set("from", Origin::kAutoPop);
    if (!data.has("from")) data.set("from", Origin::kLobby);
    openWith(row, false, kPopup, request);

    // The queue opens it in the next frame.
    std::string package = ActivityPackages::getResourceKeyByName(
        ActivityQueries::getActivityName(ActivityQueries::idOf(data["act_id"])));
    // The prefix has 9 characters, so at least two must follow it: "new_slot_12" has 11 and sets
    // the download key, while "new_slot_7" has 10 and leaves it alone. This must happen before the
    // queue reaches the popup.
    if (package.starts_with("new_slot_") && package.size() > 10)
        PopupController::getInstance().changeDownloadKey(kPopup, package);
}

void moneyBankTap(const Row&, const TouchRequest& request)
{
    Services::ask("moneyBankCtl.responLobbyAdTouchFunc", request.params, request.callback);
}

Tap serviceTap(const char* request)
{
    return [request](const Row&, const TouchRequest&) { Services::tell(request); };
}

void emptyTap(const Row&, const TouchRequest&) {}

Tap autoPopOr(Tap automatic, Tap other)
{
    return [automatic = std::move(automatic), other = std::move(other)](const Row& row,
                                                                        const TouchRequest& request) {
        (request.isFrom(Origin::kAutoPop) ? automatic : other)(row, request);
    };
}

Tap notingAutoPop(Tap tap)
{
    return [tap = std::move(tap)](const Row& row, const TouchRequest& request) {
        // Only an automatic popup with an id of 0 or more is noted, but the inner tap runs in
        // either case. The clock's milliseconds are stored as seconds.
        if (int id = ActivityQueries::idOf(request.params["act_id"]);
            id >= 0 && request.isFrom(Origin::kAutoPop))
            libMM::setIntegerForKey(ActivityBaseDialogCreator::autoPopKey(id),
                                    ServerClock::getNewServerTime() / 1000);
        tap(row, request);
    };
}

Tap withFixedData(Value data, Tap tap)
{
    return [data = std::move(data), tap = std::move(tap)](const Row& row, const TouchRequest& request) {
        // The inner tap gets a new request with only `from` and `data`, so a wrapper that reads
        // `act_id`, such as notingAutoPop, belongs outside this one. The deep copy keeps changes
        // made during one tap out of the next.
        tap(row, {.params = {{"from", request.params["from"]}, {"data", data.deepCopy()}}});
    };
}

Tap toldFrom(const char* from, Tap tap)
{
    return withDataField("from", from, std::move(tap));
}

Tap withMusic(Tap tap)
{
    return withDataField("isPlayMusic", true, std::move(tap));
}

Tap fromAdv(Tap tap)
{
    return toldFrom(Origin::kLobby, std::move(tap));
}

Tap fromAdvUnlessAuto(Tap tap)
{
    return [tap = std::move(tap)](const Row& row, const TouchRequest& request) {
        // This is the `from` inside the data, not the one beside it in the params.
        // "auto_pop"-style origins and missing ones stay; any other becomes the lobby.
        Value from = request.data()["from"];
        if (from && from != Origin::kAutoPop) request.data().set("from", Origin::kLobby);
        tap(row, request);
    };
}

Tap thenNumberOrigin(Tap tap)
{
    return [tap = std::move(tap)](const Row& row, const TouchRequest& request) {
        tap(row, request);
        // Must follow the inner tap, which still compares the origin as text. The new number is
        // worked out before it replaces the old value.
        request.params.set("from", request.isFrom(Origin::kAutoPop) ? 3 : 1);
    };
}

Tap dated(std::vector<DateWindow> windows, Tap tap, const char* shakeEvent)
{
    return [windows = std::move(windows), tap = std::move(tap), shakeEvent](const Row& row,
                                                                            const TouchRequest& request) {
        double now = ServerClock::getNewServerTime() / 1000;
        // A window includes its start but not its end: start 1000 with 2 days covers 1000 up to,
        // but not including, 173800. The return after the first match keeps overlapping windows
        // from running the tap twice.
        for (const auto& [start, days] : windows)
            if (now >= start && now < start + days * 86400.0) return tap(row, request);
        if (shakeEvent) EventCenter::pushEvent(shakeEvent);
    };
}

Tap mainDialog(Owner owner)
{
    return tapOf(owner, [](ActivityController& event, const TouchRequest& request) {
        event.openMainDialog(request.params["data"], request.callback);
    });
}

Tap promoOrMain(Owner owner)
{
    return tapOf(owner, [](ActivityController& event, const TouchRequest& request) {
        // Only the automatic popup passes on the data and the callback; any other touch opens the
        // main dialog with nothing but a style.
        if (!request.isFrom(Origin::kAutoPop)) return event.openMainDialog({{"style", 1}});
        event.openPromoDialog(request.params["data"], request.callback);
    });
}

Tap resumeOrPromo(Owner owner)
{
    return tapOf(owner, [](ActivityController& event, const TouchRequest& request) {
        // The first check that holds wins: a feature to resume comes before the reminder, and the
        // promotion is last. Only the promotion gets the request's data and callback.
        if (!request.isFrom(Origin::kAutoPop)) return event.openMainDialog({{"style", 1}});
        if (event.checkResumeFeature()) return event.openMainDialog();
        if (event.checkRemindPlay()) return event.openTipDialog();
        event.openPromoDialog(request.params["data"], request.callback);
    });
}

Tap popupOrGame(const char* popupKey)
{
    return [popupKey](const Row& row, const TouchRequest& request) {
        if (request.isFrom(Origin::kAutoPop)) return openWith(row, false, popupKey, request);
        // Without the game's controller, a touch that is not automatic does nothing.
        if (auto* game = controllerOf(row, Owner::Game))
            game->showDialog(request.params["data"], request.callback, true);
    };
}

Tap promo(Owner owner)
{
    return tapOf(owner, [](ActivityController& offer, const TouchRequest& request) {
        offer.openPromoDialog(request.params, request.callback);
    });
}

Tap styledPromo(Owner owner)
{
    return tapOf(owner, [](ActivityController& offer, const TouchRequest& request) {
        // Set before the call because the params themselves are the dialog's data: 1 from the
        // store, else 2.
        request.params.set("style", request.isFrom(Origin::kStore) ? 1 : 2);
        offer.openPromoDialog(request.params, request.callback);
    });
}

} // namespace ActivityRows
