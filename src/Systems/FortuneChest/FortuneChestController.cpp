#include "src/Systems/FortuneChest/FortuneChestController.h"

#include "src/Common/ClassRegistry.h"
#include "src/Common/Services.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/UI/Popup/PopupController.h"

namespace {

constexpr const char* kBlock = "user.fortune_chest";

} // namespace

FortuneChestController::FortuneChestController()
{
    on("batch_spin", [](const Value& reply) {
        Value chest = reply["fortune_chest"];
        if (chest.exists()) DataCenter::set(kBlock, chest.deepCopy());
    });
    on("collect_fortune_chest", &FortuneChestController::onCollect);
    Services::provideValue("FortuneChestController.checkDisConnectionData", *this,
                           [this](const Value&) { return checkDisConnectionData(); });
    for (const char* key : {"fortune_chest_collect", "fortune_chest_rules"}) {
        PopupEntry entry;
        entry.create = [](const std::string& name, const Value& data) {
            return ClassRegistry::create<CreatorNode>("Systems/FortuneChest/" + name, data);
        };
        entry.packages = {{"system", "fortune_chest"}};
        PopupController::getInstance().mergePopupConfig(key, entry);
    }
}

Value FortuneChestController::checkDisConnectionData() const
{
    return DataCenter::get(kBlock, Value::table());
}

void FortuneChestController::collect(Once<Value> opened)
{
    if (!collect_.waiting()) collect_.send("collect_fortune_chest", Value::table(), std::move(opened));
}

/// What comes after the player gave up waiting is his all the same.
void FortuneChestController::onCollect(const Value& reply)
{
    Value prize{{"coins", reply["coins_won"]}, {"chips", reply["chips_won"]}};
    DataCenter::set(kBlock, Value::table());
    if (collect_.waiting()) return collect_.finish(prize);
    User::getInstance().addCoins(prize["coins"].number());
    User::getInstance().addChips(prize["chips"].number());
}
