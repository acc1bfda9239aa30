#include "src/Systems/FortuneChest/FortuneChestController.h"

#include "src/Common/Feature.h"
#include "src/Config/ClientRecord.h"
#include "src/Model/DataCenter.h"
#include "src/Ports/FortuneChest.h"
#include "src/UI/Popup/PopupController.h"

namespace {

constexpr const char* kChestBlock = "user.fortune_chest";

} // namespace

const Feature<FortuneChestController> fortuneChestFeature;

FortuneChestController::FortuneChestController()
{
    on("batch_spin", [](const Value& reply) {
        Value chest = reply["fortune_chest"];
        if (chest.exists()) DataCenter::set(kChestBlock, chest.deepCopy());
    });
    Ports::FortuneChest::showWaitingChest.provide(*this, &FortuneChestController::showWaitingChest);
}

Value FortuneChestController::checkDisConnectionData() const
{
    return DataCenter::get(kChestBlock, Value::table());
}

bool FortuneChestController::showWaitingChest(const Once<>& next)
{
    Value chest = checkDisConnectionData().deepCopy();
    if (!chest["quality"]) {
        next();
        return false;
    }
    chest.set("delay", 0);
    send_codeInfo_VL(Splunk_Type::ACTION, {{"pid", PID::fortune_chest}, {"bid", 11}, {"aid", 101}});
    PopupController::getInstance().addDialogToPopupTail("fortune_chest_collect", chest,
                                                        [next](const Value&) { next(); });
    return true;
}

void FortuneChestController::clearChestPrize(const Value& /*reply*/)
{
    DataCenter::set(kChestBlock, Value::table());
}
