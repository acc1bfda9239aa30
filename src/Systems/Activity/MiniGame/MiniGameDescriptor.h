#pragma once

#include "engine/core/Geometry.h"
#include "rules/GameFacts.h"
#include "src/Network/Keeper.h"
#include "src/Systems/Activity/ActivityBase/BaseActController.h"

/// All that differs between the controllers of mini-games. A game starts from its family's values:
///
///     auto game = MiniGameDescriptor::seasonal(Games::kWoolSwipe, "wool_swipe", "WOOL_SWIPE");
///     game.tokenIcon = "icon2.png";
struct MiniGameDescriptor : ActivityBaseConfig, GameFacts, Keeping {
    /// The families: the word, egg and mining games; the sorting, hotel, matching and yarn games; the puzzle,
    /// merge and shooting games; code guessing and board jump; the boards with a reward theme. `events` is
    /// the game's group of EVENTNAMES, and `popups` what its popup keys begin with.
    static MiniGameDescriptor framework(const GameFacts& facts, std::string name, std::string events,
                                        const std::string& popups);
    static MiniGameDescriptor seasonal(const GameFacts& facts, std::string name, std::string events);
    static MiniGameDescriptor arcade(const GameFacts& facts, std::string name, std::string events);
    static MiniGameDescriptor tokenBoard(const GameFacts& facts, std::string name, std::string events,
                                         const std::string& popups);
    static MiniGameDescriptor featureBoard(const GameFacts& facts, std::string name, std::string events,
                                           const std::string& popups);

    std::string eventGroup;

    // --- State ---

    /// Whether getData() keeps its copy until it is asked for a new one.
    bool holdsCopy = false;
    /// What stands in for a field that the block lacks. `cost` is that of a play without a multiplier.
    struct Missing {
        double confirm_flag = 1, chosen_multi = 0, suggest_multi = 0, system_mul_1m = 1'000'000, cost = 10;
    } missing = {};
    std::string END_TIME_FIELD = "end_time";
    std::string markerPrefix = "b_activity_"; // of the account's first-view markers
    int LEVEL_MINIMUM = 100;                  // the level that screens name to a player who is locked out
    int UNLOCK_LEVEL = 100;

    // --- Tokens ---

    std::string tokenIcon = "challenge_token.png"; // in the package's "nopack"
    std::string chooseModeCoins = {};              // likewise, in place of the multiplier popup's chest
    /// Without a curve there is no target bet either.
    enum class Curve { None, Current, Older } curve = Curve::Current;
    int tokensPerMove = 1;    // at X1
    bool spendsTokens = true; // they pay for moves, so frame and rules tell of them
    /// What the switch beside the reels buys, as a sentence; empty for an event without a switch.
    std::string boostText = {};
    /// The test group: 1 gets its tokens from spins, 0 from chests and half as many more.
    int abType = 1;
    bool readsAbType = false; // the block's `ab_type` holds over it
    /// What waits in the state beside tokens: a prize to collect, a wheel, moves that are paid for.
    bool (*hasMore)(const Value& state) = nullptr;
    /// The sidebar's bubbles "<tips>_first_get_token" and "<tips>_enough_token"; empty for none.
    std::string tips = {};

    // --- Guide ---

    enum class GuideForm {
        Value, // the block's `guide_once` is the latest step
        Bits,  // it has a bit for each of the `guideMaxStep` steps
        Slots  // each step has a value at "user.activity_guide.<guideType>.s<step>"
    } guideForm = GuideForm::Value;

    // --- Catalogue ---

    /// Gives the board a book, and enters CATALOG_DIALOG, COLLECT_SET_DIALOG and COLLECT_CATALOG_DIALOG
    /// unless `popupNameEnum` has them. The package brings "nopack/catalog_<set>_<piece>.png".
    void hasCatalog(std::string title, std::vector<std::string> setNames);
    std::string catalogTitle = {};
    std::vector<std::string> catalogSetNames = {};
    /// Behind a badge that tells of the highest factor on its prizes: a sheet of "textures", and a frame.
    std::string highBonusPicture = {};

    // --- Screens ---

    /// The promotion, unless the game has a dialog of its own.
    struct Promo {
        std::string layout = "activity_common/ui/promoDialog";
        std::string button_label = "LET'S START", button_type = "green";
        std::string reward_coin_node_path = "Node_Reward.Node_CoinLabel",
                    reward_multi_node_path = "Node_Reward.Node_Multi";
        float adapt_root_width = 420;                                         // the widest prize
        double multi_animation_interval = 5, multi_fade_duration = 15 / 30.0; // in seconds
        // A background of the game's own behind the time left, and where the parts then are.
        std::string countdown_bg = {};
        Vec2 countdown_bg_pos = {}, label_position = {8, 3}, clock_position = {14, 2};
        float label_scale = 6 / 7.0f, clock_scale = 0.8f;
    } promo = {};

    /// Popup keys by dialog key, such as "RULE_DIALOG". MAIN_DIALOG and PROMO_DIALOG are members of the base.
    std::map<std::string, std::string, std::less<>> popupNameEnum = {};
    /// The levels' names in the list of prizes have these colours in turn, each with its outline's.
    std::vector<std::pair<Color, Color>> levelColours = {};
    int RULE_DIALOG_START_INDEX = 2; // the page that explains the multiplier
    bool hasMultiplier = true;
    /// The dialog that follows the choice of a multiplier. Any but the main one leads on to it.
    std::string afterChoice = "MAIN_DIALOG";
    std::string choiceTag = "choose_multi"; // the `from` that this dialog gets
    bool choiceClearsNewMark = true;        // of the sidebar's icon
    enum class ClosesCenter { Always, AfterChoice, Never } closesEventsCenter = ClosesCenter::Always;
    bool downloadsFirst = false;  // showDialog() waits for a missing package instead of calling back
    bool opensOnce = false;       // nothing opens while the main dialog is open
    bool yieldsToChooser = false; // once a game of the chooser is finished, the chooser opens instead

    std::string music = "bgm";         // in the package's "sounds"
    bool musicOutlastsDialogs = false; // it plays until the last counted dialog has closed
    struct Spine {
        std::string path, animation = "animation"; // below the package's "spines"
        int z = -1;
        bool loops = true;
        bool isKept = false;   // one that does not loop stays after its end
        bool isShared = false; // `path` is complete, and names another package
    };
    std::map<std::string, Spine, std::less<>> spines = {};
};
