/*
 * Builds the rows for holiday mini-games and holiday shops, and holds the taps that only these
 * games use. holidayGame() and holidayShop() fill in what their rows share, and holidayGames()
 * lists the rows for the Family object at the end. When a row is tapped or pops up by itself, its
 * Tap gets the row and the request, checks where the request came from, finds the game's
 * controller through controllerOf() and opens an advert, a dialog or the game scene. Without a
 * controller the taps written here open no game, and they report nothing.
 */
#include "src/Systems/Activity/ActivityController.h"
#include "src/Systems/Activity/Registry/Vocabulary.h"

namespace ActivityRows {
namespace {

// Shared by the rows that need exactly these two packages; new_year_mini_game_2025 spells them out
// because it adds a third. Keep the list above holidayGameFamily: globals of one file are
// initialised from top to bottom, so it is filled even if the rows are built while the family is
// constructed.
const std::vector<std::string> kTokenGamePackages = {"common_choose_mode", "card_stamp_challenge"};

// Wraps the lock in ifBuilt() for each game, so a row passes only its own condition, such as
// rookie(100), and can't forget the wrapper. The result is a plain Row, which lets the table chain
// needs(), needsTheme() and tapOpens() after it.
Row holidayGame(const char* name, int id, Lock lock, Tap tap, Advert advert)
{
    // Lock, Tap and Advert arrive by value and are used once, so they are moved on; don't read
    // them after this line.
    return {name, id, ifBuilt(std::move(lock)), std::move(tap), std::move(advert)};
}

// Shops differ only in name and id; lock, tap and advert are fixed here, and the lock has no
// ifBuilt() around it as in holidayGame(). tapOpens() and silent() stay in the table because they
// vary: veterans_day_shop has no tapOpens(), and father_day_shop_2026 and confetti_day_shop_2026
// are not silent.
Row holidayShop(const char* name, int id)
{
    return {name, id, level(100), storeDirect("@"), packageAd()};
}

// Older games open in ways of their own. A new one takes promoOrMain(), or resumeOrPromo() if its board wins
// free games.

/// The advert popup for an automatic popup, else the game in its own way.
Tap adOr(void (*openGame)(ActivityController&, const TouchRequest&))
{
    // openGame is captured by value, as the returned Tap lives on after adOr() has ended.
    return [openGame](const Row& row, const TouchRequest& request) {
        // This check comes before the controller lookup, so the advert popup doesn't depend on the
        // game having a controller.
        if (request.isFrom(Origin::kAutoPop)) return tail("@_ad")(row, request);
        if (auto* game = controllerOf(row, Owner::Game)) openGame(*game, request);
    };
}

// An openGame function for adOr(), which has already dealt with automatic popups and a null
// controller before calling it.
void queueLaborDayGame(ActivityController& game, const TouchRequest& request)
{
    // Set the style before the dialog is opened: the next line passes the same data on, along with
    // anything the request already carried, and hands over the request's callback as well.
    request.data().set("style", 2);
    game.openMainDialog(request.data(), request.callback);
}

// The request is left unnamed because neither its data nor its callback is passed on; the
// parameter is there only to match the function type that adOr() takes.
void showGameWithoutData(ActivityController& game, const TouchRequest&)
{
    game.showDialog({}, {}, true);
}

// Used by both Valentine rows. Only the style goes to the dialog, so what the request carries, its
// callback included, is not forwarded, unlike in queueLaborDayGame().
void showValentineGame(ActivityController& game, const TouchRequest&)
{
    game.openMainDialog({{"style", 3}}); // at once, as these games count their styles
}

// Serves as a Tap directly, without adOr(), so an automatic popup and a player's tap open the same
// dialog. The controller is looked up under Owner::Package here, while adOr() uses Owner::Game.
void showHauntedHouse(const Row& row, const TouchRequest& request)
{
    if (auto* game = controllerOf(row, Owner::Package))
        game->showDialog(request.params["data"], request.callback, true);
}

// Only the automatic popup goes through promoOrMain(); a request from elsewhere skips the dialogs
// and enters the game scene at once.
void promoOrGameScene(const Row& row, const TouchRequest& request)
{
    // promoOrMain() returns a Tap, which is called on the spot with the same row and request.
    if (request.isFrom(Origin::kAutoPop)) return promoOrMain()(row, request);
    if (auto* game = controllerOf(row, Owner::Game)) game->enterGameScene();
}

// Opens the promo dialog only for an automatic popup with nothing to resume. For example, kAutoPop
// with checkResumeFeature() false shows promoKey, kAutoPop with it true opens the main dialog, and
// a request from the lobby opens the main dialog in either case.
Tap promoUnlessResumed(const char* promoKey)
{
    // Only the pointer is captured, so promoKey must outlive the Tap. The string literals in the
    // table do; a temporary string's c_str() would not.
    return [promoKey](const Row& row, const TouchRequest& request) {
        ActivityController* game = controllerOf(row, Owner::Package);
        // Unlike in adOr(), a missing controller also stops the promo, since the check below needs
        // the controller.
        if (!game) return;
        // The origin is tested first, so checkResumeFeature() is not called at all for an ordinary
        // tap.
        if (request.isFrom(Origin::kAutoPop) && !game->checkResumeFeature())
            return tail(promoKey)(row, request);
        game->openMainDialog();
    };
}

// Tap and advert have to look for the same controller: where controllerAd() is given
// Owner::Package, the tap uses that owner too, either as an argument or inside
// promoUnlessResumed(). Change both together. Rows name what they need either with needs() or with
// needsTheme(). ruri_zavude, words_mini_game and easter_mini_game are the games without
// tapOpens().
Rows holidayGames()
{
    // clang-format off
    return {
        holidayGame("labor_day_mini_games", 5001802, rookie(100), adOr(queueLaborDayGame), layout("adv")).needs({"common_choose_mode"}).tapOpens(),
        holidayGame("haunt_the_house_mini_games", 5002002, rookie(100), showHauntedHouse, countdown(layout("adv"))).needs({"halloween_pass"}).tapOpens(),
        holidayGame("haunt_the_house_mini_game_2025", 5005102, rookie(100), popupOrGame("@_ad"), countdown(layout("item_adv"))).needs(kTokenGamePackages).tapOpens(),
        holidayGame("shopping_mini_game", 5005402, rookie(100), popupOrGame("@_ad"), countdown(layout("item_adv"))).needs(kTokenGamePackages).tapOpens(),
        holidayGame("new_year_mini_game_2025", 5005702, rookie(100), popupOrGame("@_ad"), countdown(layout("node_adv"), "Node_Time")).needs({"common_choose_mode", "card_stamp_challenge", "new_firework_party"}).tapOpens(),
        holidayGame("thanksgiving_day_mini_games", 5002202, rookie(100), popupOrGame("@_ad"), countdown(layout("adv"))).needs(kTokenGamePackages).tapOpens(),
        holidayGame("mother_day_mini_games", 5003702, rookie(100), popupOrGame("@_ad"), countdown(layout("adv"))).needs(kTokenGamePackages).tapOpens(),
        holidayGame("fishing_frenzy", 5003802, rookie(100), popupOrGame("@_ad"), countdown(layout("adv"))).needs(kTokenGamePackages).tapOpens(),
        holidayGame("wool_swipe", 5006302, rookie(100), popupOrGame("@_ad"), countdown(layout("adv"))).needs(kTokenGamePackages).tapOpens(),
        holidayGame("christmas_merge_mini_games", 5002302, rookie(100), adOr(showGameWithoutData), layout("adv")).needs(kTokenGamePackages).tapOpens(),
        holidayGame("valentine_day_mini_games", 5003102, rookie(100), adOr(showValentineGame), layout("adv")).needs(kTokenGamePackages).tapOpens(),
        holidayGame("valentine_day_mini_game_2025", 5006002, rookie(100), adOr(showValentineGame), layout("adv")).needs(kTokenGamePackages).tapOpens(),
        holidayGame("spring_festival_mini_game_2026", 5006102, rookie(100), promoOrMain(), controllerAd()).tapOpens(),
        holidayGame("independence_day_mini_game_2026", 5007602, rookie(100), promoOrMain(), controllerAd()).tapOpens(),
        holidayGame("father_mini_game", 5003902, level(20), promoOrMain(), controllerAd()).needs(kTokenGamePackages).tapOpens(),
        holidayGame("ruri_zavude", 5004102, rookie(100), promoOrMain(), controllerAd()).needs(kTokenGamePackages),
        holidayGame("words_mini_game", 5004302, rookie(100), promoOrMain(), controllerAd()).needs(kTokenGamePackages),
        holidayGame("labor_mini_game_2025", 5004602, rookie(100), promoOrMain(), controllerAd()).needs(kTokenGamePackages).tapOpens(),
        holidayGame("beer_mini_game_2025", 5004802, rookie(100), promoOrMain(), controllerAd()).needs(kTokenGamePackages).tapOpens(),
        holidayGame("eggs_pick_game", 5005302, rookie(100), promoOrMain(), controllerAd()).needs(kTokenGamePackages).tapOpens(),
        holidayGame("xmas_mini_game_2025", 5005502, rookie(100), promoOrGameScene, controllerAd()).needs(kTokenGamePackages).tapOpens(),
        holidayGame("summer_mini_game", 5004202, level(100), promoOrMain(), controllerAd()).needsTheme(30004).tapOpens(),
        holidayGame("lucky_clover_mini_game", 5006202, level(100), resumeOrPromo(), controllerAd()).needsTheme(30008).tapOpens(),
        holidayGame("circus_carnival_game", 5004902, level(100), resumeOrPromo(), controllerAd()).needsTheme(30006).tapOpens(),
        holidayGame("easter_mini_game", 5003302, level(100), resumeOrPromo(Owner::Package), controllerAd(Owner::Package)).needsTheme(30002),
        holidayGame("sp_day_mini_game", 5003202, level(20), autoPopOr(tail("SP_Day_Mini_Game_PromoDialog"), promoOrMain(Owner::Package)), controllerAd(Owner::Package)).needs(kTokenGamePackages).tapOpens(),
        holidayGame("gow_act", 5002902, rookie(100), promoUnlessResumed("GOW_PromoDialog"), controllerAd(Owner::Package)).needsTheme(30001).tapOpens(),
        holidayGame("moon_mini_game", 5004702, rookie(100), promoUnlessResumed("Moon_PromoDialog"), controllerAd(Owner::Package)).needsTheme(30005).tapOpens(),

        holidayShop("veterans_day_shop", 5005202).silent(),
        holidayShop("boxing_shop", 5005602).tapOpens().silent(),
        holidayShop("ski_festival_shop", 5005902).tapOpens().silent(),
        holidayShop("mother_day_shop_2026", 5006902).tapOpens().silent(),
        holidayShop("maritime_day_shop", 5007002).tapOpens().silent(),
        holidayShop("father_day_shop_2026", 5007302).tapOpens(),
        holidayShop("xmax_july_shop_2026", 5007702).tapOpens().silent(),
        holidayShop("confetti_day_shop_2026", 5007802).tapOpens(),
        holidayShop("summer_carnival_shop_2026", 5008202).tapOpens().silent(),
        holidayShop("beer_festival_shop_2026", 5008302).tapOpens().silent(),
        holidayShop("labor_day_shop_2026", 5008402).tapOpens().silent(),
        holidayShop("moon_festival_shop_2026", 5008702).tapOpens().silent(),
    };
    // clang-format on
}

// Must stay the last definition that the rows depend on, below kTokenGamePackages. The rows are
// reached only through this object, so a game left out of holidayGames() is unknown to the
// registry even if its helpers exist.
const Family holidayGameFamily(70, holidayGames);

} // namespace
} // namespace ActivityRows
