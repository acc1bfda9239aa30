#include "engine/scene/Stage.h"
#include "src/Common/Feature.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/UI/Popup/MayOpen.h"

namespace {

/// Opens the packs of a level-up when its spin is over, and during auto spin those of several levels
/// together, since a beginner's levels are quick. The server keeps them with the stored packs until then, so
/// the album offers them when this does not happen.
class LevelUpPacks : public Controller, public Single<LevelUpPacks> {
public:
    LevelUpPacks()
    {
        on("batch_spin", [this](const Value& result) { areDue_ |= result["levelup"].exists(); });
        Ports::Collection::openLevelUpPacks.provide(*this, &LevelUpPacks::open);
    }
    void reset() override { areDue_ = false; }

private:
    bool open(const Once<>& next)
    {
        CollectionControl& collection = CollectionControl::getInstance();
        areDue_ = areDue_ && collection.isAvailable() && collection.checkCanStored();
        if (!areDue_ || !mayOpen(Reason::Prize)) {
            next();
            return false;
        }
        areDue_ = false;
        Once<> goOn([next] { next(); }, next); // also when no reply comes
        collection.sendCollectPack([goOn](const Prize& prize) {
            if (Scene* scene = Stage::shared().scene())
                prize.flyFrom(*scene, goOn, {.chain = {.from = "level_up"}});
        });
        return true;
    }

    bool areDue_ = false;
};

const Feature<LevelUpPacks> levelUpPacksFeature;

} // namespace
