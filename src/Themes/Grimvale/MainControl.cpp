/*
 * Puts the theme together: it names the modules, says which behavior drives which board, and
 * registers the result under the theme's id. Both boards get their own BoardMaskComponent and
 * ScatterComponent, so neither shares masks or moons with the other. The modules are tied together
 * by their string names, not by their types.
 */
#include "src/Themes/Grimvale/MainControl.h"

#include "src/Themes/Grimvale/Managers/BaseBoardBehavior.h"
#include "src/Themes/Grimvale/Managers/BaseBoardManager.h"
#include "src/Themes/Grimvale/Managers/BigWinManager.h"
#include "src/Themes/Grimvale/Managers/BoardFeatherManager.h"
#include "src/Themes/Grimvale/Managers/DiskDataManager.h"
#include "src/Themes/Grimvale/Managers/FreeBoardBehavior.h"
#include "src/Themes/Grimvale/Managers/FreeBoardManager.h"
#include "src/Themes/Grimvale/Managers/FreeCounterManager.h"
#include "src/Themes/Grimvale/Managers/JackpotManager.h"
#include "src/Themes/Grimvale/Managers/MoonManager.h"
#include "src/Themes/Grimvale/Managers/ReelBgManager.h"
#include "src/Themes/Grimvale/Managers/RoleManager.h"
#include "src/Themes/Grimvale/Managers/SceneBgManager.h"
#include "src/Themes/Grimvale/Managers/TipManager.h"
#include "src/Themes/Grimvale/Managers/WheelManager.h"
#include "src/Themes/Grimvale/Managers/WildTeaserManager.h"
#include "src/Themes/GrimvaleScenery/BoosterNoticeManager.h"

namespace grimvale {

namespace {

// Describes the theme as plain data. A manager that is listed with BoardMaskComponent or
// ScatterComponent must derive from SlotBoardManager: both components cast the board to a
// reference of that type in their constructors, and a failing cast throws.
SlotTheme makeTheme()
{
    // The names in behavior_config repeat those in module_config, so a module that is renamed must
    // be renamed in both: "freeBoardManager", for example, stands once as a module and once as the
    // key for "freeBoardBehavior".
    return {
        .module_config =
            {
                themeModule<BaseBoardManager, BoardMaskComponent, ScatterComponent>("baseBoardManager"),
                themeModule<FreeBoardManager, BoardMaskComponent, ScatterComponent>("freeBoardManager"),
                themeModule<BaseBoardBehavior>("baseBoardBehavior"),
                themeModule<FreeBoardBehavior>("freeBoardBehavior"),
                themeModule<DiskDataManager>("diskDataManager"),
                themeModule<FreeCounterManager>("freeCounterManager"),
                themeModule<WildTeaserManager>("wildTeaserManager"),
                themeModule<MoonManager>("moonManager"),
                themeModule<ReelBgManager>("reelBgManager"),
                themeModule<SceneBgManager>("sceneBgManager"),
                themeModule<WheelManager>("wheelManager"),
                themeModule<JackpotManager>("jackpotManager"),
                themeModule<RoleManager>("roleManager"),
                themeModule<BoardFeatherManager>("boardFeatherManager"),
                themeModule<BigWinManager>("bigWinManager"),
                themeModule<TipManager>("tipManager"),
                themeModule<BoosterNoticeManager>("boosterNoticeManager"),
            },
        .behavior_config = {{"baseBoardManager", "baseBoardBehavior"},
                            {"freeBoardManager", "freeBoardBehavior"}},
        .mainView = "Themes/Grimvale/MainView",
    };
}

// Hands over makeTheme itself, not its result, so the description is not built by this line's own
// argument list. The id 12002 is also the default themeid of a RaroDozuvThemeItem::Entry.
const auto grimvale = slotTheme<MainControl>(12002, makeTheme);

} // namespace

} // namespace grimvale
