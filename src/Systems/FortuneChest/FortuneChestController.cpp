#include "src/Systems/FortuneChest/FortuneChestController.h"

#include "src/Model/DataCenter.h"
#include "src/Ports/Services.h"
#include "src/Systems/Lobby/LobbyControl.h"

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
}

Value FortuneChestController::checkDisConnectionData() const
{
    return DataCenter::get(kBlock, Value::table());
}

void FortuneChestController::collect(Once<Value> opened)
{
    if (!collect_.waiting()) collect_.send("collect_fortune_chest", Value::table(), std::move(opened));
}

void FortuneChestController::onCollect(const Value& reply)
{
    Value prize{{"coins", reply["coins_won"]}, {"chips", reply["chips_won"]}};
    DataCenter::set(kBlock, Value::table());
    if (prize["coins"].number() > 0 && collect_.waiting()) return collect_.finish(prize);
    // A reply that came late or twice, or the first one was lost and paid all the same.
    collect_.finish({});
    LobbyControl::getInstance().refreshBalance();
}
