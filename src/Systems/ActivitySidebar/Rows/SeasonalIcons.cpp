// The icons of the rotating events: first the games, then the holidays' passes and shops.

#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/ActivityEvents.h"
#include "src/Systems/ActivitySidebar/Rows/IconVocabulary.h"

namespace SidebarIcons {
namespace {

/// The inbox lists this event too, from when its icon appears.
Icon heroIcon()
{
    // Wraps the generic builder to add the push. It goes out each time the icon is built, not just
    // the first time, so listeners must bear repeats, and it is not held back if no icon was made.
    // Only the builder is given, so the default build check applies and the row is never hidden
    // for a missing class. The icon is created first, so that the inbox is told only once that has
    // been tried.
    return {[](const SidebarEntry& entry) {
        auto icon = packIcon().create(entry);
        EventCenter::pushEvent(EVENTNAMES::INBOX::UPDATE_DATA);
        return icon;
    }};
}

// Most rows use gate(), so an event can show a locked icon before the player may enter. With
// gate(35), a player at level 34 gets no slot; at 35 the icon appears if the event runs, locked if
// its own unlock level is higher. A bare gate() starts at level 2. The exception is
// valentine_day_pass_2025, which uses playable() and so waits until the event is unlocked. Rows
// with gameIcon() or controllerIcon() also need a controller under their key and take no slot
// without one.
Rows gameIcons()
{
    // clang-format off
    return {
        Row("joyful_harvest", gate(100), packIcon(), newMark()).height(133),
        Row("genie_treasure", gate(100), packIcon(), newMark()).height(133),
        Row("easter_mini_game", gate(35), controllerIcon(), newMark()).height(130),
        Row("big_win_wheel", gate(35), packIcon(), newMarkToTheEnd()),
        Row("summer_mini_game", gate(35), packIcon(), newMark()).height(133),
        Row("lucky_clover_mini_game", gate(100), packIcon(), newMark()).height(133),
        Row("circus_carnival_game", gate(100), packIcon(), newMark()).height(133),
        Row("hero_levelup", gate(100), heroIcon(), newMark()).height(170),
        Row("hidden_temple", gate(), gameIcon()),
        Row("new_voyages_cash_party", gate(), gameIcon()),
        Row("new_scratch_card", gate(), gameIcon()),
        Row("new_firework_party", gate(), gameIcon()),
        Row("linking_cooking_renew", gate(), packIcon()),
        Row("new_disco_pick", gate(), gameIcon()),
        Row("labor_day_mini_games", gate(), gameIcon(), newMark()),
        Row("haunt_the_house_mini_games", gate(), packIcon()),
        Row("haunt_the_house_mini_game_2025", gate(), packIcon(), newMark()),
        Row("shopping_mini_game", gate(), packIcon(), newMark()),
        Row("new_year_mini_game_2025", gate(), packIcon(), newMark()),
        Row("thanksgiving_day_mini_games", gate(), packIcon(), newMark()),
        Row("mother_day_mini_games", gate(), packIcon()),
        Row("fishing_frenzy", gate(), packIcon(), newMark()),
        Row("wool_swipe", gate(), packIcon(), newMark()),
        Row("christmas_merge_mini_games", gate(), packIcon(), newMark()),
        Row("magic_merge", gate(), packIcon(), newMark()),
        Row("valentine_day_mini_games", gate(), packIcon(), newMark()),
        Row("valentine_day_mini_game_2025", gate(), packIcon(), newMark()),
        Row("valentine_day_pass_2025", playable(2), packIcon(), newMark()),
        Row("sp_day_mini_game", gate(), controllerIcon()),
        Row("father_mini_game", gate(), packIcon()),
        Row("ruri_zavude", gate(), packIcon(), newMark()),
        Row("words_mini_game", gate(), packIcon(), newMark()),
        Row("labor_mini_game_2025", gate(), packIcon(), newMark()),
        Row("moon_mini_game", gate(), controllerIcon(), newMark()),
        Row("beer_mini_game_2025", gate(), packIcon(), newMark()),
        Row("eggs_pick_game", gate(), packIcon(), newMark()),
        Row("xmas_mini_game_2025", gate(), packIcon(), newMark()),
        Row("gow_act", gate(), controllerIcon(), newMark()),
        Row("spring_festival_mini_game_2026", gate(), controllerIcon(), newMark()),
        Row("act_5007804", gate(), controllerIcon(), newMarkToTheEnd()),
        Row("c_act_50072", gate(), promoIcon(), newMarkToTheEnd()),
        Row("block_blast", gate(), packIcon(), newMark()),
        Row("lucky_lottery", gate(), packIcon(), newMarkToTheEnd()),
        Row("independence_day_mini_game_2026", gate(), controllerIcon(), newMark()),
    };
    // clang-format on
}

// Here playable() is the rule, so a pass or shop has no locked stage: with playable(100), level 99
// sees nothing, and level 100 sees the icon only if canPlay() agrees. The exception is lucky_lumo,
// whose gate() allows a locked icon. Each key is looked up exactly as written, for the activity
// and for its package, so spellings such as xmax_july_shop_2026 or labor_day_pass2 must not be
// tidied here alone. Marked shops use newMark() and lose the mark on the last day, while marked
// passes mostly keep it to the end.
Rows passAndShopIcons()
{
    // clang-format off
    return {
        Row("st_patricks_pass", playable(2), packIcon()),
        Row("easter_pass", playable(2), packIcon()),
        Row("mother_day_pass", playable(2), packIcon()),
        Row("maritime_day_pass", playable(2), packIcon()),
        Row("father_day_pass", playable(2), packIcon()),
        Row("father_day_pass_2026", playable(2), packIcon(), newMarkToTheEnd()),
        Row("independence_day_pass", playable(2), packIcon()),
        Row("independence_day_pass_2026", playable(2), packIcon()),
        Row("confetti_day_pass_2026", playable(100), packIcon(), newMarkToTheEnd()),
        Row("confetti_day_shop_2026", playable(100), packIcon()),
        Row("summer_carnival_shop_2026", playable(100), packIcon(), newMark()),
        Row("labor_day_shop_2026", playable(100), packIcon(), newMark()),
        Row("beer_festival_shop_2026", playable(100), packIcon(), newMark()),
        Row("moon_festival_shop_2026", playable(100), packIcon(), newMark()),
        Row("summer_carnival_pass_2026", playable(2), packIcon(), newMarkToTheEnd()),
        Row("beer_festival_pass_2026", playable(2), packIcon(), newMarkToTheEnd()),
        Row("labor_day_pass_2026", playable(2), packIcon(), newMarkToTheEnd()),
        Row("summer_pass", playable(2), packIcon()),
        Row("mid_autumn_pass", playable(2), packIcon()),
        Row("mid_autumn_pass_2026", playable(2), packIcon()),
        Row("labor_day_pass2", playable(2), packIcon()),
        Row("beer_pass", playable(2), packIcon()),
        Row("halloween_pass_2025", playable(2), packIcon()),
        Row("new_year_pass_2025", playable(2), packIcon()),
        Row("spring_festival_pass_2026", playable(2), packIcon(), newMark()),
        Row("thanksgiving_pass_2025", playable(2), packIcon()),
        Row("shopping_pass", playable(2), packIcon()),
        Row("christmas_pass_2025", playable(2), packIcon()),
        Row("balloon_day_pass", playable(2), packIcon()),
        Row("boxing_shop", playable(100), packIcon()),
        Row("father_day_shop_2026", playable(100), packIcon()),
        Row("xmax_july_shop_2026", playable(100), packIcon(), newMark()),
        Row("boxing_pass", playable(2), packIcon()),
        Row("ski_festival_shop", playable(100), packIcon(), newMark()),
        Row("feast_day_shop_2026", playable(100), packIcon(), newMark()),
        Row("maritime_day_shop", playable(100), packIcon(), newMark()),
        Row("ski_fun_pass", playable(100), packIcon(), newMarkToTheEnd()),
        Row("mother_day_shop_2026", playable(100), packIcon(), newMark()),
        Row("mother_day_pass_2026", playable(100), packIcon(), newMarkToTheEnd()),
        Row("sp_day_pass_2026", playable(100), packIcon(), newMarkToTheEnd()),
        Row("feast_day_pass_2026", playable(100), packIcon(), newMarkToTheEnd()),
        Row("shell_bounty", playable(100), packIcon(), newMarkToTheEnd()),
        Row("xmax_long_pass_2026", playable(100), packIcon(), newMarkToTheEnd()),
        Row("circus_carnival_pass", playable(2), packIcon()),
        Row("thanksgiving_pass", playable(2), packIcon()),
        Row("christmas_pass", playable(2), packIcon()),
        Row("new_year_pass", playable(2), packIcon()),
        Row("valentine_day_pass", playable(2), packIcon()),
        Row("labor_day_pass", playable(2), packIcon()),
        Row("halloween_pass", playable(2), packIcon()),
        Row("easter_pass_2026", playable(2), packIcon(), newMarkToTheEnd()),
        Row("lucky_lumo", gate(), packIcon(), newMark()),
        Row("veterans_day_shop", playable(100), packIcon()),
    };
    // clang-format on
}

// Hands over the function and not its result. A row with newMark() asks for its activity's id in
// its constructor, and calling gameIcons() here would do that during static initialization, when
// objects of other source files may not exist yet. Keep new rows inside the function for the same
// reason.
const SidebarEntries gameLine(SidebarGroup::maintain_activity, 10, gameIcons);
// Shares its group with the games and is told apart by its number, 20 after their 10, which
// matches the order stated at the top. The gap leaves room for a further line between the two,
// such as 15, without renumbering. Like the games, its rows come from a plain function without
// captures, so nothing has to be kept alive for it.
const SidebarEntries passAndShopLine(SidebarGroup::maintain_activity, 20, passAndShopIcons);

} // namespace
} // namespace SidebarIcons
