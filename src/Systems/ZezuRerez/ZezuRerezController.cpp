/*
 * Connects the slot framework's ports for Zezu Rerez with the VIP record and the running theme.
 * Three answers come from VIPController's rules and the period's list of themes, the fourth from
 * the theme's own module. The controller keeps no state, so each answer reflects the moment of the
 * question.
 */
#include "src/Common/Feature.h"
#include "src/Model/DataCenter.h"
#include "src/Ports/ZezuRerez.h"
#include "src/SlotGameTheme/RaroDozuv/RaroDozuvManager.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/Systems/VIP/VIPController.h"

namespace {

/// Answers the slot framework's questions about the Zezu Rerez period, which each new day brings in `vip`.
class ZezuRerezController : public Controller, public Single<ZezuRerezController> {
public:
    ZezuRerezController()
    {
        namespace Port = Ports::ZezuRerez;
        Port::getIsGMTheme.provide(*this, [](int id) { return vip().getIsGMTheme(id); });
        Port::getIsThemeGMAvailable.provide(*this, [](int id) { return vip().getIsThemeGMAvailable(id); });
        Port::getUnlockLevel.provide(*this, [](int id) {
            // Turns the theme's place in the list into a level: place 4 gives 4, and a theme that
            // is not listed gives 1.
            return VIPController::getGMUnlockLevel(DataCenter::get("user.vip.gm_theme").placeOf(id));
        });
        Port::getRaroDozuvState.provide(*this, getRaroDozuvState);
    }

private:
    static const VIPController& vip() { return VIPController::getInstance(); }

    static int getRaroDozuvState()
    {
        auto theme = CurrentScene::getThemeCtl<BaseSlotControl>();
        auto* manager =
            theme ? dynamic_cast<RaroDozuvManager*>(theme->getThemeModule("raroDozuvManager")) : nullptr;
        // The answer is -1 when no slot theme runs, when it has no such module, or when the module
        // is of another type.
        return manager ? manager->getSideBarState() : -1;
    }
};

const Feature<ZezuRerezController> zezuRerezFeature;

} // namespace
