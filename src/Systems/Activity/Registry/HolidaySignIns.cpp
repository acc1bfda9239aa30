/*
 * Builds the rows of the holiday sign-ins and of a few small extras, such as a switch and two
 * special gifts. Most rows are plain data: a lock, a tail() popup and an advert made from a
 * layout. Two Christmas rows use advertWithGameToken() instead, which builds the layout first and
 * then changes one picture in it to match the player's current game. holidaySignIns() collects the
 * rows, and the Family object at the end takes that function.
 */
#include "engine/draw/Sprite.h"
#include "src/Model/DataCenter.h"
#include "src/Systems/Activity/ActivityQueries.h"
#include "src/Systems/Activity/Registry/Vocabulary.h"
#include "src/Systems/ActivitySidebar/TipItems/IconFlights.h"

namespace ActivityRows {
namespace {

/// Shows the token of the mini-game that the player has now.
Node* advertWithGameToken(const Row& row, Node& parent, const Value& slot)
{
    // The layout is built in full before the token is touched, so the advert has its own picture
    // to fall back on.
    Node* advert = layout("Node_LobbyAd")(row, parent, slot);
    // Two layouts are supported, each with its own node name for the token; "ele_3" wins if both
    // names are found.
    Node* place = advert->findDeep("ele_3");
    if (!place) place = advert->findDeep("second_motif"); // the generic poster's
    // The current activity is read while the advert is being built. A later change of game doesn't
    // reach an advert that already exists; it has to be built again.
    std::string game =
        ActivityQueries::getActivityName(ActivityQueries::idOf(DataCenter::get("user.cur_b_activity")));
    // dynamic_cast turns a null place into a null token, so a missing node and a node that is no
    // Sprite are both skipped here. An empty game name also leaves the picture as the layout made
    // it.
    if (auto* token = dynamic_cast<Sprite*>(place); token && !game.empty())
        token->setPicture(IconFlights::tokenPictureOf(game));
    return advert;
}

// Sign-ins have ids ending in 04; the three extras at the end use 05 and have no advert. Both
// gifts set login_cd to 0 and end their lock on state 4, not on a purchase flag.
// christmas_select_games uses the package of the row christmas_merge_mini_games, so that name must
// stay the same in both tables.
Rows holidaySignIns()
{
    // clang-format off
    return {
        Row("thanksgiving_daily_treats", 5002204, rookie(100), tail("@_popup"), layout("adv_position")).needs({"common_choose_mode"}),
        Row("xmas_sign_in", 5002304, rookie(100), tail("@_popup"), advertWithGameToken),
        Row("new_year_signIn", 5002904, rookie(100), tail("@_popup"), layout("adv_position")),
        Row("valentine_day_sign", 5003104, level(2), tail("@_popup"), layout("Node_LobbyAd")).blank(),
        Row("st_patricks_sign", 5003204, rookie(100), tail("@_popup"), layout("adv")),
        Row("easter_day_sign", 5003304, level(2), tail("@_main_popup"), packageAd()).tapOpens(),
        Row("mother_day_sign", 5003704, level(2), tail("@_popup"), layout("Node_LobbyAd")),
        Row("daily_voyage_sign", 5003804, rookie(100), tail("@_popup"), layout("adv")),
        Row("father_day_sign", 5003904, level(2), tail("@_popup"), layout("Node_LobbyAd")).needs({"father_mini_game", "father_day_pass", "lucky_lottery"}),
        Row("independence_day_sign", 5004104, level(2), tail("@_popup"), layout("adv")).needs({"ruri_zavude", "independence_day_pass"}),
        Row("daily_gift_sign", 5004204, level(2), tail("@_popup"), layout("ggw")),
        Row("balloon_day_sign", 5004304, level(2), tail("@_popup"), layout("adv")).needs({"words_mini_game", "balloon_day_pass"}),
        Row("labor_day_sign2", 5004604, level(2), tail("@_popup"), layout("ggw")),
        Row("mid_autumn_sign", 5004704, level(2), tail("@_popup"), layout("adv")).needs({"mid_autumn_pass"}),
        Row("beer_sign", 5004804, level(2), tail("@_popup"), layout("ggw")).tapOpens(),
        Row("circus_carnival_sign", 5004904, level(2), tail("@_popup"), layout("adv")).needs({"circus_carnival_pass"}),
        Row("halloween_sign_2025", 5005104, level(2), tail("@_popup"), layout("Node_LobbyAd")),
        Row("thanksgiving_sign_2025", 5005304, level(2), tail("@_popup"), layout("Node_LobbyAd")),
        Row("shopping_sign", 5005404, rookie(100), tail("@_popup"), countdown(layout("Node_LobbyAd"), "time")),
        Row("christmas_sign_2025", 5005504, rookie(100), tail("@_popup"), advertWithGameToken),
        Row("new_year_sign_2026", 5005704, rookie(100), tail("@_popup"), layout("Node_LobbyAd")),
        Row("valentine_day_sign_2025", 5006004, rookie(100), tail("@_popup"), layout("Node_LobbyAd")).needs({"valentine_day_pass_2025"}).blank(),
        Row("spring_festival_sign_2026", 5006104, rookie(100), tail("@"), layout("Node_LobbyAd")),
        Row("independence_day_sign_2026", 5007604, level(100), fromAdv(tail("@_popup")), layout("adv")).tapOpens(),

        // Only a switch: while it can be played, the merge game lets the player choose.
        Row("christmas_select_games", 5002305, level(20), emptyTap).package("christmas_merge_mini_games"),
        Row("balloon_day_special_gift", 5004305, until(is("state", 4), 2), tail("@_popup")).with(&Row::login_cd, 0),
        Row("confetti_day_special_gift_2026", 5007805, until(is("state", 4), 2), tail("@_popup")).with(&Row::login_cd, 0),
    };
    // clang-format on
}

// Registers sign-ins and extras as one family, so the gifts and the switch share its number with
// the sign-ins.
const Family holidaySignInFamily(90, holidaySignIns);

} // namespace
} // namespace ActivityRows
