#include "src/SlotGameTheme/Config/SlotModuleConfig.h"

#include "src/SlotGameTheme/Managers/SlotProtocolManager.h"

std::vector<ThemeModuleEntry> slotModuleConfig()
{
    return {
        themeModule<SlotProtocolManager>("protocolManager"),
    };
}
