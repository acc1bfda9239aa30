// The icons of the rotating events: first the games, then the holidays' passes and shops.

#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/ActivityEvents.h"
#include "src/Systems/ActivitySidebar/Rows/IconVocabulary.h"

namespace SidebarIcons {
namespace {

/// The inbox lists this event too, from when its icon appears.
Icon heroIcon()
{
    return {[](const SidebarEntry& entry) {
        auto icon = packIcon().create(entry);
        EventCenter::pushEvent(EVENTNAMES::INBOX::UPDATE_DATA);
        return icon;
    }};
}

Rows gameIcons()
{
    // clang-format off
    return {
        Row("joyful_harvest", gate(100), packIcon(), newMark(50058)).height(133),
        Row("genie_treasure", gate(100), packIcon(), newMark(50071)).height(133),
        Row("easter_mini_game", gate(35), controllerIcon(), newMark(5003302)).height(130),
        Row("big_win_wheel", gate(35), packIcon(), newMarkToTheEnd(50036)),
        Row("summer_mini_game", gate(35), packIcon(), newMark(5004202)).height(133),
        Row("lucky_clover_mini_game", gate(100), packIcon(), newMark(5006202)).height(133),
        Row("circus_carnival_game", gate(100), packIcon(), newMark(5004902)).height(133),
        Row("hero_levelup", gate(100), heroIcon(), newMark(50015)).height(170),
        Row("hidden_temple", gate(), gameIcon()),
        Row("new_voyages_cash_party", gate(), gameIcon()),
        Row("new_scratch_card", gate(), gameIcon()),
        Row("new_firework_party", gate(), gameIcon()),
        Row("linking_cooking_renew", gate(), packIcon()),
        Row("new_disco_pick", gate(), gameIcon()),
        Row("labor_day_mini_games", gate(), gameIcon(), newMark(5001802)),
        Row("haunt_the_house_mini_games", gate(), packIcon()),
        Row("haunt_the_house_mini_game_2025", gate(), packIcon(), newMark(5005102)),
        Row("shopping_mini_game", gate(), packIcon(), newMark(5005402)),
        Row("new_year_mini_game_2025", gate(), packIcon(), newMark(5005702)),
        Row("thanksgiving_day_mini_games", gate(), packIcon(), newMark(5002202)),
        Row("mother_day_mini_games", gate(), packIcon()),
        Row("fishing_frenzy", gate(), packIcon(), newMark(5003802)),
        Row("wool_swipe", gate(), packIcon(), newMark(5006302)),
        Row("christmas_merge_mini_games", gate(), packIcon(), newMark(5002302)),
        Row("magic_merge", gate(), packIcon(), newMark(50086)),
        Row("valentine_day_mini_games", gate(), packIcon(), newMark(5003102)),
        Row("valentine_day_mini_game_2025", gate(), packIcon(), newMark(5006002)),
        Row("valentine_day_pass_2025", playable(2), packIcon(), newMark(5006003)),
        Row("sp_day_mini_game", gate(), controllerIcon()),
        Row("father_mini_game", gate(), packIcon()),
        Row("ruri_zavude", gate(), packIcon(), newMark(5004102)),
        Row("words_mini_game", gate(), packIcon(), newMark(5004302)),
        Row("labor_mini_game_2025", gate(), packIcon(), newMark(5004602)),
        Row("moon_mini_game", gate(), controllerIcon(), newMark(5004702)),
        Row("beer_mini_game_2025", gate(), packIcon(), newMark(5004802)),
        Row("eggs_pick_game", gate(), packIcon(), newMark(5005302)),
        Row("xmas_mini_game_2025", gate(), packIcon(), newMark(5005502)),
        Row("gow_act", gate(), controllerIcon(), newMark(5002902)),
        Row("spring_festival_mini_game_2026", gate(), controllerIcon(), newMark(5006102)),
        Row("act_5007804", gate(), controllerIcon(), newMarkToTheEnd(5007804)),
        Row("c_act_50072", gate(), promoIcon(), newMarkToTheEnd(50072)),
        Row("block_blast", gate(), packIcon(), newMark(50081)),
        Row("lucky_lottery", gate(), packIcon(), newMarkToTheEnd(50040)),
        Row("independence_day_mini_game_2026", gate(), controllerIcon(), newMark(5007602)),
    };
    // clang-format on
}

Rows passAndShopIcons()
{
    // clang-format off
    return {
        Row("st_patricks_pass", playable(2), packIcon()),
        Row("easter_pass", playable(2), packIcon()),
        Row("mother_day_pass", playable(2), packIcon()),
        Row("maritime_day_pass", playable(2), packIcon()),
        Row("father_day_pass", playable(2), packIcon()),
        Row("father_day_pass_2026", playable(2), packIcon(), newMarkToTheEnd(5007303)),
        Row("independence_day_pass", playable(2), packIcon()),
        Row("independence_day_pass_2026", playable(2), packIcon()),
        Row("confetti_day_pass_2026", playable(100), packIcon(), newMarkToTheEnd(5007803)),
        Row("confetti_day_shop_2026", playable(100), packIcon()),
        Row("summer_carnival_shop_2026", playable(100), packIcon(), newMark(5008202)),
        Row("labor_day_shop_2026", playable(100), packIcon(), newMark(5008402)),
        Row("beer_festival_shop_2026", playable(100), packIcon(), newMark(5008302)),
        Row("moon_festival_shop_2026", playable(100), packIcon(), newMark(5008702)),
        Row("summer_carnival_pass_2026", playable(2), packIcon(), newMarkToTheEnd(5008203)),
        Row("beer_festival_pass_2026", playable(2), packIcon(), newMarkToTheEnd(5008303)),
        Row("labor_day_pass_2026", playable(2), packIcon(), newMarkToTheEnd(5008403)),
        Row("summer_pass", playable(2), packIcon()),
        Row("mid_autumn_pass", playable(2), packIcon()),
        Row("mid_autumn_pass_2026", playable(2), packIcon()),
        Row("labor_day_pass2", playable(2), packIcon()),
        Row("beer_pass", playable(2), packIcon()),
        Row("halloween_pass_2025", playable(2), packIcon()),
        Row("new_year_pass_2025", playable(2), packIcon()),
        Row("spring_festival_pass_2026", playable(2), packIcon(), newMark(5006103)),
        Row("thanksgiving_pass_2025", playable(2), packIcon()),
        Row("shopping_pass", playable(2), packIcon()),
        Row("christmas_pass_2025", playable(2), packIcon()),
        Row("balloon_day_pass", playable(2), packIcon()),
        Row("boxing_shop", playable(100), packIcon()),
        Row("father_day_shop_2026", playable(100), packIcon()),
        Row("xmax_july_shop_2026", playable(100), packIcon(), newMark(5007702)),
        Row("boxing_pass", playable(2), packIcon()),
        Row("ski_festival_shop", playable(100), packIcon(), newMark(5005902)),
        Row("feast_day_shop_2026", playable(100), packIcon(), newMark(5006602)),
        Row("maritime_day_shop", playable(100), packIcon(), newMark(5007002)),
        Row("ski_fun_pass", playable(100), packIcon(), newMarkToTheEnd(5005903)),
        Row("mother_day_shop_2026", playable(100), packIcon(), newMark(5006902)),
        Row("mother_day_pass_2026", playable(100), packIcon(), newMarkToTheEnd(5006903)),
        Row("sp_day_pass_2026", playable(100), packIcon(), newMarkToTheEnd(5006203)),
        Row("feast_day_pass_2026", playable(100), packIcon(), newMarkToTheEnd(5006603)),
        Row("shell_bounty", playable(100), packIcon(), newMarkToTheEnd(5007004)),
        Row("xmax_long_pass_2026", playable(100), packIcon(), newMarkToTheEnd(5007703)),
        Row("circus_carnival_pass", playable(2), packIcon()),
        Row("thanksgiving_pass", playable(2), packIcon()),
        Row("christmas_pass", playable(2), packIcon()),
        Row("new_year_pass", playable(2), packIcon()),
        Row("valentine_day_pass", playable(2), packIcon()),
        Row("labor_day_pass", playable(2), packIcon()),
        Row("halloween_pass", playable(2), packIcon()),
        Row("easter_pass_2026", playable(2), packIcon(), newMarkToTheEnd(5006303)),
        Row("lucky_lumo", gate(), packIcon(), newMark(50092)),
        Row("veterans_day_shop", playable(100), packIcon()),
    };
    // clang-format on
}

const SidebarEntries gameLine(SidebarGroup::maintain_activity, 10, gameIcons);
const SidebarEntries passAndShopLine(SidebarGroup::maintain_activity, 20, passAndShopIcons);

} // namespace
} // namespace SidebarIcons
