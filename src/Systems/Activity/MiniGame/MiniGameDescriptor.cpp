/*
 * Builds the descriptors from which the mini-game controllers take their dialog keys, styles and
 * rules. Each family starts from a simpler one and changes what differs: namedGame() underlies
 * framework() and seasonal(), arcade() extends seasonal(), and tokenBoard() and featureBoard()
 * extend framework(). Later assignments win, so a game's own changes belong after the factory
 * call.
 */
#include "src/Systems/Activity/MiniGame/MiniGameDescriptor.h"

namespace {

using Storing = Keeping::Storing;

MiniGameDescriptor namedGame(const GameFacts& facts, std::string name, std::string events)
{
    const Keeping whole{.storing = Storing::Whole, .wholeIn = {"b_system_choose_multi", "consume_chips"}};
    // `name` is moved away here, so everything below has to read `game.name`.
    MiniGameDescriptor game{{.name = std::move(name)}, facts, whole, std::move(events)};
    if (!facts.guide.empty()) game.guideType = facts.guide;
    // The base's own key is the first-view marker of some families.
    game.ACT_OVER_TIME_KEY = game.name + "_act_over_time";
    return game;
}

} // namespace

MiniGameDescriptor MiniGameDescriptor::framework(const GameFacts& facts, std::string name, std::string events,
                                                 const std::string& popups)
{
    MiniGameDescriptor game = namedGame(facts, std::move(name), std::move(events));
    // The popup keys come from `popups` and not from the activity's name: a prefix of `Farm` gives
    // `Farm_MainDialog`.
    game.MAIN_DIALOG = popups + "_MainDialog";
    game.PROMO_DIALOG = popups + "_PromoDialog";
    game.popupNameEnum = {{"RULE_DIALOG", popups + "_RuleDialog"}, {"GUIDE_DIALOG", popups + "_GuideDialog"}};
    return game;
}

MiniGameDescriptor MiniGameDescriptor::seasonal(const GameFacts& facts, std::string name, std::string events)
{
    MiniGameDescriptor game = namedGame(facts, std::move(name), std::move(events));
    // Here the keys come from the activity's name, so `farm` gives `farm_main` and no popup prefix
    // is needed.
    game.MAIN_DIALOG = game.name + "_main";
    game.PROMO_DIALOG = game.name + "_ad";
    game.popupNameEnum = {{"RULE_DIALOG", game.name + "_rules"}, {"GUIDE_DIALOG", game.name + "_guide"}};
    // With the same style in every place, the style's number makes no difference to where a dialog
    // opens.
    game.styles.fill(OpenStyle::AtOnce);
    game.holdsCopy = true;
    game.missing = {.confirm_flag = 0, .chosen_multi = 1, .suggest_multi = 1, .system_mul_1m = 1, .cost = 0};
    game.END_TIME_FIELD = "end_ts";
    game.markerPrefix = "c_activity_";
    game.tips = game.name;
    game.guideForm = GuideForm::Slots;
    game.choiceTag = "choose_mode";
    game.closesEventsCenter = ClosesCenter::Never;
    // MiniGameController::recoverLastMusic() then waits until the count of open dialogs is back at
    // 0.
    game.musicOutlastsDialogs = true;
    return game;
}

MiniGameDescriptor MiniGameDescriptor::arcade(const GameFacts& facts, std::string name, std::string events)
{
    MiniGameDescriptor game = seasonal(facts, std::move(name), std::move(events));
    game.opensOnce = true;
    return game;
}

MiniGameDescriptor MiniGameDescriptor::tokenBoard(const GameFacts& facts, std::string name,
                                                  std::string events, const std::string& popups)
{
    MiniGameDescriptor game = framework(facts, std::move(name), std::move(events), popups);
    // Adds to the rules and guide entries from framework(); assigning the map instead would lose
    // them.
    game.popupNameEnum.insert({{"CHOOSE_LEVEL_DIALOG", popups + "_ChooseLevelDialog"},
                               {"COLLECT_LEVEL_DIALOG", popups + "_CollectLevelDialog"},
                               {"COLLECT_ROUND_DIALOG", popups + "_CollectRoundDialog"},
                               {"REPLAY_DIALOG", popups + "_ReplayDialog"},
                               {"TOKEN_SALE_DIALOG", popups + "_TokenSaleDialog"}});
    game.missing.cost = 1;
    game.markerPrefix = "c_activity_";
    game.UNLOCK_LEVEL = 20;
    game.RULE_DIALOG_START_INDEX = 3;
    // Has to be a dialog key, since openAfterChoice() passes it to openDialogByKey(). It is also
    // no main dialog, so it opens at once.
    game.afterChoice = "CHOOSE_LEVEL_DIALOG";
    return game;
}

MiniGameDescriptor MiniGameDescriptor::featureBoard(const GameFacts& facts, std::string name,
                                                    std::string events, const std::string& popups)
{
    MiniGameDescriptor game = framework(facts, std::move(name), std::move(events), popups);
    // The order matters, because showGameDialog() sends the place of AtOnce, counted from 1, as
    // the style: here 1.
    game.styles = {OpenStyle::AtOnce, OpenStyle::Front, OpenStyle::Tail};
    game.defaultStyle = 3;
    game.storing = Storing::TopLevel;
    game.missing.cost = 1;
    game.curve = Curve::None;
    game.hasMultiplier = false;
    // `isShared` makes createSpine() use the path as it stands, outside the game's own package.
    game.spines = {{"token_light", {.path = "commonEffect/sidebar_booster_spine/spine", .isShared = true}}};
    game.closesEventsCenter = ClosesCenter::Never;
    return game;
}

// Call it once `name` is set and the factory has filled `popupNameEnum`. The insert leaves a key
// that is already there unchanged, so a game's own popup for a catalogue dialog survives, while
// the title and set names are replaced.
void MiniGameDescriptor::hasCatalog(std::string title, std::vector<std::string> setNames)
{
    catalogTitle = std::move(title);
    catalogSetNames = std::move(setNames);
    popupNameEnum.insert({{"CATALOG_DIALOG", name + "_catalog"},
                          {"COLLECT_SET_DIALOG", name + "_set_complete"},
                          {"COLLECT_CATALOG_DIALOG", name + "_catalog_complete"}});
}
