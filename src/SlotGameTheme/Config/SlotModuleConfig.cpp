/*
 * Builds the table that ties the framework's manager classes to the string keys under which a
 * theme knows them. The key is given as a literal here, except for SlotRewardThemeManager, which
 * brings its own as kKey.
 */
#include "src/SlotGameTheme/Config/SlotModuleConfig.h"

#include "src/SlotGameTheme/Managers/CheatMenuManager.h"
#include "src/SlotGameTheme/Managers/SlotBetManager.h"
#include "src/SlotGameTheme/Managers/SlotDebugManager.h"
#include "src/SlotGameTheme/Managers/SlotFooterManager.h"
#include "src/SlotGameTheme/Managers/SlotHeaderManager.h"
#include "src/SlotGameTheme/Managers/SlotProtocolManager.h"
#include "src/SlotGameTheme/Managers/SlotRewardThemeManager.h"
#include "src/SlotGameTheme/Managers/SlotSpecialTypeManager.h"
#include "src/SlotGameTheme/Managers/SlotSystemManager.h"
#include "src/SlotGameTheme/RaroDozuv/RaroDozuvManager.h"

std::vector<ThemeModuleEntry> slotModuleConfig()
{
    // The order is part of the behaviour: at equal priority protocolManager hears an event before
    // betManager. The cheat menu stands last and is present only with VEXA_QA, so other builds get
    // nine entries.
    return {
        themeModule<SlotProtocolManager>("protocolManager"),
        themeModule<SlotBetManager>("betManager"),
        themeModule<SlotFooterManager>("footerManager"),
        themeModule<SlotHeaderManager>("headerManager"),
        themeModule<SlotSystemManager>("systemManager"),
        themeModule<SlotSpecialTypeManager>("specialTypeManager"),
        themeModule<RaroDozuvManager>("raroDozuvManager"),
        themeModule<SlotRewardThemeManager>(SlotRewardThemeManager::kKey),
        themeModule<SlotDebugManager>("debugManager"),
#ifdef VEXA_QA
        themeModule<CheatMenuManager>("cheatMenuManager"),
#endif
    };
}
