/*
 * Taps rows of offers and boosters and checks which popup or advert comes of it. The result
 * depends on where the tap came from, on the event's record and on the player's state, so the
 * large table varies all three. An offer may open directly or wait in the popup queue, and the
 * queue is held still to tell the two apart. The remaining tests cover replacing an open dialog,
 * popping up unasked and the adverts drawn by two boosters.
 */
#include "src/Ports/ChargeBonus.h"
#include "tests/activity/Events.h"

namespace {

struct OfferRows : Events {
    // The result is dereferenced without a check, so the name has to be one the registry knows.
    static const ActivityConfigEntry& row(const char* name) { return *hub().getActivityConfig(name); }
    static void tap(const char* name, const char* origin) { row(name).touch({{{"from", origin}}}); }
};

TEST_F(OfferRows, aTapOpensItsPopupAtOnceOrInItsTurn)
{
    // AtOnce means that the dialog exists right after the tap, InTurn that it is only listed, and
    // Never that it is neither.
    enum Opens { Never, AtOnce, InTurn };
    const struct {
        const char *name, *origin, *popup;
        Opens opens;
        // Most cases need just any state that isn't empty. The second butterfly case differs from
        // the first only in center_order, which turns AtOnce into InTurn, and the level in the
        // wheel's state selects its popup.
        Value state = {{"runs", 1}}, record = {};
    } cases[] = {
        {"beer_enter", Origin::kFestival, "beer_enter_popup", AtOnce},
        {"beer_enter", Origin::kStore, "beer_enter_popup", InTurn},
        {"sp_day_enter", Origin::kFestival, "sp_day_enter", InTurn},
        {"boxing_shop", Origin::kStore, "boxing_shop", AtOnce},
        {"boxing_shop", Origin::kAutoPop, "boxing_shop", InTurn},
        {"pick_one_cake", Origin::kStore, "pick_one_cake", InTurn}, // the store is not open
        {"new_year_offer", Origin::kStore, "new_year_offer_popup", Never},
        {"butterfly_sale", Origin::kAutoPop, "butterfly_sale_popup", AtOnce},
        {"butterfly_sale",
         Origin::kAutoPop,
         "butterfly_sale_popup",
         InTurn,
         {{"runs", 1}},
         {{"center_order", 1}}},
        {"new_game_sale", Origin::kAutoPop, "new_game_sale", Never, {{"task", {{"collect", 1}}}}},
        {"big_win_wheel", Origin::kAutoPop, "big_win_wheel_offer_popup", InTurn, {{"level", 1}}},
        {"big_win_wheel", Origin::kAutoPop, "big_win_wheel_main_popup", InTurn, {{"level", 2}}},
        {"c_act_40166", Origin::kStore, "c_act_40166_popup", AtOnce},
    };
    // Holds the queue, so a popup that waits its turn can't open before it is checked.
    popups().setPopupState(false);
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.name) + " from " + c.origin);
        run({{row(c.name).id(), c.record, c.state, 0}});
        tap(c.name, c.origin);
        // The count includes waiting popups, so it is 1 for InTurn although no dialog can be found
        // by key yet.
        EXPECT_EQ(popups().getDialogCount(), c.opens == Never ? 0 : 1);
        EXPECT_EQ(popups().checkPopupListHasAct(c.popup), c.opens != Never);
        EXPECT_EQ(popups().getDialogByKey(c.popup) != nullptr, c.opens == AtOnce);
        // Both the list and the open dialogs must go, or the next case would count them too.
        popups().clearPopupList();
        for (const auto& dialog : popups().openDialogs()) dialog->removeFromParent();
    }
}

TEST_F(OfferRows, aSecondTapInTheStoreReplacesThePickBonus)
{
    run({{row("pick_bonus").id()}});
    tap("pick_bonus", Origin::kStore);
    auto first = popups().getDialogByKey("pick_bonus_popup");
    tap("pick_bonus", Origin::kStore);
    EXPECT_EQ(popups().getDialogCount(), 1);
    // The count alone would also fit a second tap that did nothing, so the dialog itself has to be
    // a different one.
    EXPECT_NE(popups().getDialogByKey("pick_bonus_popup"), first);
}

TEST_F(OfferRows, theUnionGiftPopsUpWhileOneOfItsPackagesIsLeft)
{
    EXPECT_FALSE(row("union_gift_offer").mayPopUpByItself());
    // The flags are {1, 0} and then {1, 1}: with one package unbought the offer may pop up, with
    // both bought it may not.
    for (int last : {0, 1}) {
        run({{row("union_gift_offer").id(), {}, {{"purchase_flag", Value::list({1, last})}}}});
        EXPECT_EQ(row("union_gift_offer").mayPopUpByItself(), last == 0);
    }
}

TEST_F(OfferRows, eachBoosterShowsItsOwnAdvert)
{
    auto slot = std::make_shared<Node>(), unlock = std::make_shared<Node>(),
         doubled = std::make_shared<Node>();
    // Both adverts are provided on the same slot, so a row that asked for the wrong one would
    // return the other node and be noticed.
    Ports::ChargeBonus::createAllThemeUnLockAd.provide(*slot, [&](const Value&) { return unlock; });
    Ports::ChargeBonus::createExpDoubleAd.provide(*slot, [&](const Value&) { return doubled; });
    auto advertOf = [&](const char* name) { return row(name).showFunc(row(name), *slot, {}); };
    EXPECT_EQ(advertOf("all_theme_unlock"), unlock.get());
    EXPECT_EQ(advertOf("exp_double"), doubled.get());
}

} // namespace
