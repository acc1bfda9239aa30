#pragma once

#include "src/Systems/Activity/ActivityConfig.h"
#include "src/UI/Popup/PopupController.h"

class ActivityController;

/// The words in which the registry's rows are written: locks, taps and adverts. In a popup key or a path, "@"
/// stands for the activity's name. A rule that only one row needs is a function in that row's file.
/// Many rows wait for a larger server; see docs/waiting.md.
namespace ActivityRows {

using Row = ActivityConfigEntry;
using Rows = ActivityConfig::Rows;
using Family = ActivityConfig::Family;
using Lock = Row::Lock;
using Tap = Row::Tap;
using Advert = Row::Advert;
inline constexpr double kHidden = Row::kHidden;

// --- Locks: the level from which the activity is seen ---

Lock level(double number);
/// Hidden while the new-player rush runs.
Lock rookie(double number);
/// Hidden unless the test holds.
Lock when(Row::Test test, double number);
/// Hidden unless a module that is asked through Services says yes.
Lock whenService(const char* question, double number);

using StateTest = std::function<bool(const Value& state)>;
StateTest is(const char* field, double value);
StateTest isEmptyList(const char* field);
/// Hidden without a state, and once the state says that the player is done with it.
Lock until(StateTest isDone, Lock lock);
Lock until(StateTest isDone, double number);
/// The same, but also seen without a state.
Lock unless(StateTest isDone, double number);
/// The level in the state's `unlock_lv`.
Lock serverLevel(double otherwise);
/// The same, while the state has prizes left in its `prize_list`.
Lock whilePrizesLast(double otherwise);
/// Seen while a crazy deal runs, or the everyday deal is this one.
Lock dealState(int state, double number);
bool isCrazyDealOffered();
/// The money bank's own advert is due: its countdown runs, and no sale stands in for it.
bool isMoneyBankCountingDown();
/// This level while the player's money bank has data, else the one at which new players get the bank.
Lock moneyBankLevel(double withSavings);
/// The player's region does not allow this slot theme.
bool isBarredTheme(const Value& themeId);

// --- Packages ---

/// Each season of the card album has a package of its own.
std::function<std::string()> albumSeasonPackage(const char* name);

// --- Controllers ---

/// Which controller a row means (see ActivityPackages). Without it, its tap and advert do nothing.
enum class Owner {
    Game,       // one of the application
    Package,    // of the activity's package
    Promo,      // the same, or else the generic one
    PromoIfAll, // the same, once the related packages have come too
};
ActivityController* controllerOf(const Row& row, Owner owner);
/// Hidden in a build without the activity's controller.
Lock ifBuilt(Lock lock);
/// The same for a module that is asked through Services.
Lock ifPresent(const char* module, Lock lock);
/// Hidden while the controller has no data. Until it can be loaded, the level is `before`.
Lock withData(Owner owner, double before, double number);

// --- Taps ---

inline constexpr const char* kEventsCenterPopup = "activity_center";
bool hasEventsCenterPopup();

/// For taps of a row's own. A popup key that no feature has registered opens the activity's generic dialog.
void open(const Row& row, OpenStyle how, std::string_view popupKey, const Value& data = {},
          Once<Value> callback = {});

Tap tail(const char* popupKey);
Tap direct(const char* popupKey);
/// The popup gets neither the data nor the callback.
Tap directWithoutData(const char* popupKey);
/// At once from an advert inside a dialog, else at the tail.
Tap storeDirect(const char* popupKey);
/// At once and without data or callback from the festival advert, else at the tail.
Tap festivalDirect(const char* popupKey);
/// At once while the store is open, else at the tail.
Tap overStore(const char* popupKey);
/// The promotion of a new slot theme, from that theme's package.
void newSlotThemeMainTouchFunc(const Row& row, const TouchRequest& request);
void moneyBankTap(const Row& row, const TouchRequest& request);
/// Tells a module that is asked through Services.
Tap serviceTap(const char* request);
/// Does nothing; unlike a missing tap, it gets the tap sound.
void emptyTap(const Row& row, const TouchRequest& request);

Tap autoPopOr(Tap automatic, Tap other);
/// The time of an automatic popup is stored for the activity's pause.
Tap notingAutoPop(Tap tap);
/// The popup gets this data instead of the request's, and no callback.
Tap withFixedData(Value data, Tap tap);
/// The popup's data gets this `from`.
Tap toldFrom(const char* from, Tap tap);
/// The popup's data gets `isPlayMusic`.
Tap withMusic(Tap tap);
/// The popup is told that an advert has opened it.
Tap fromAdv(Tap tap);
/// The same, unless its data names no origin or the automatic popups.
Tap fromAdvUnlessAuto(Tap tap);
/// Afterwards the request's origin is a number: 3 for an automatic popup, else 1.
Tap thenNumberOrigin(Tap tap);

struct DateWindow {
    double start; // seconds since 1970
    int days;
};
/// Outside the windows it pushes the event, if there is one.
Tap dated(std::vector<DateWindow> windows, Tap tap, const char* shakeEvent);

/// The main dialog, with the request's data and callback.
Tap mainDialog(Owner owner);
/// The promotion for an automatic popup, else the main dialog at once.
Tap promoOrMain(Owner owner = Owner::Game);
/// The same, but an automatic popup first resumes a feature, or else reminds of unspent tokens.
Tap resumeOrPromo(Owner owner = Owner::Game);
/// The popup for an automatic popup, else the mini-game's screen.
Tap popupOrGame(const char* popupKey);
/// The promotion, with the whole request as its data.
Tap promo(Owner owner);
/// The same with a `style`: at once from an advert inside a dialog, else at the tail.
Tap styledPromo(Owner owner);

// --- Adverts. They fit the slot's size ---

/// For adverts of a row's own: adds the node, if there is one, to the middle of the slot.
Node* place(Node& parent, const std::shared_ptr<Node>& advert);
/// Shows or hides a node of an advert, if it has that node.
void showPart(Node& advert, std::string_view path, bool isShown);
/// Adds a countdown to the node of this name below the advert's `root`, or to the generic poster.
void showTimeLeft(Node& advert, const char* host, std::function<double()> secondsLeft);
/// {width, height} of the slot, for the classes that make adverts.
Value slotSize(const Node& parent);

/// A layout of the activity's package by its name, or any other by its path. Where there is no such layout,
/// or its shape does not suit the slot, the activity gets the generic poster.
Advert layout(const char* name);
/// An advert that shows the time left, in the node of this name below its `root`.
Advert countdown(Advert advert, const char* host = "time_node");
/// Starts the skeletons that the advert has: {node below its `root`, animation}.
Advert looping(Advert advert, std::vector<std::pair<std::string, std::string>> animations);
Advert packageAd(const char* classKey = "LobbyAd");
/// A class of the application, by its path in the ClassRegistry. Without the class there is no advert.
Advert moduleAd(const char* path);
/// The node that a module answers through Services.
Advert serviceAd(const char* question);
Advert controllerAd(Owner owner = Owner::Game);
Node* moneyBankAd(const Row& row, Node& parent, const Value& slot);

} // namespace ActivityRows
