#pragma once

#include "engine/core/Geometry.h"
#include "engine/core/Value.h"
#include "rules/Games.h"

#include <memory>
#include <string>
#include <vector>

class ActivityController;
class Node;

/// The games that the chooser can offer: how each starts, and what leaving it costs.
namespace ChooseMiniGameActConfig {

/// The screens of the Christmas games' chooser are the merge game's.
inline constexpr int kChoosers[] = {Games::kChooser, Games::kChristmasConsole};

inline constexpr const char* kPackage = "choose_mini_game";
inline constexpr const char *MAIN_DIALOG = "Choose_Mini_Game_MainDialog",
                            *CONFIRM_DIALOG = "Choose_Mini_Game_ConfirmDialog";

/// A line about the game's own state. Both functions get that state.
struct DescRow {
    static constexpr float height = 100;
    bool (*checkCondition)(const Value& state);
    std::shared_ptr<Node> (*spawnDescNode)(const Value& state);
};

struct Game {
    int id;
    void (*start)(ActivityController& controller);
    const char* boosterPicture;                    // in its package's "nopack"
    std::vector<const char*> specialBoosters = {}; // fields of its state
    std::vector<DescRow> specificDesc = {};
    Vec2 iconOffset = {};

    /// Null unless the game is in this build.
    ActivityController* controller() const;
    void startChooseGame() const;

    Value state() const;
    /// It has never been played. Leaving it costs nothing.
    bool isUntouched() const { return state()["confirm_flag"] == 1 && state()["round"] == 1; }
    double getCutTokenCnt() const { return state()["token"].number(); }
    double getCutBoosterCnt() const { return state()["booster"].number(); }
    bool getSpecialBoosterCondition() const;
    /// While the game's package is missing, a common picture stands in.
    std::string getTokenSpritePath() const;
    std::string getBoosterSpritePath() const;
};

/// Null for any other id.
const Game* SpecificActConfig(int id);

} // namespace ChooseMiniGameActConfig
