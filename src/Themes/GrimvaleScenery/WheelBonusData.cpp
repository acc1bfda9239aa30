/*
 * Turns the server's record into the sector, picture and angle that the wheel needs, and builds
 * the record for a jackpot win from it.
 */
#include "src/Themes/GrimvaleScenery/WheelBonusData.h"

namespace grimvale {

WheelBonusData WheelBonusData::parse(const Value& bonus_game, const Value& wheel_config)
{
    WheelBonusData data;
    auto place = static_cast<int>(bonus_game["wheel_index"].integer()) + 1; // the server counts from 0
    // A server index of 0 becomes place 1, which the configuration maps to a sector; without an
    // entry it is sector 1.
    data.wheelIndex = static_cast<int>(wheel_config["stop_index_turn_to"][place].integer(1));
    data.isGrand = bonus_game["jp_win"].length() > 0;
    if (data.isGrand) data.wheelTotalWin = bonus_game["jp_win"][1]["jp_win"].number();
    data.broadcast_jp = bonus_game["broadcast_jp"].deepCopy();
    // Picture and angle are looked up by the mapped sector, so wheelIndex must be set before them.
    data.resultValue = static_cast<int>(wheel_config["result_value"][data.wheelIndex].integer());
    data.angleValue = wheel_config["rotate_angle"][data.wheelIndex].number();
    return data;
}

Value WheelBonusData::buildJpWinData(const Value& slot_broadcast_jp) const
{
    const Value& list = broadcast_jp.length() > 0 ? broadcast_jp : slot_broadcast_jp;
    // Copied, so that the changes below do not reach the list it came from.
    Value record = list[1].isTable() ? list[1].deepCopy() : Value::table();
    record.set("jp_index", 1);
    if (!record["jp_win"]) record.set("jp_win", wheelTotalWin);
    return record;
}

} // namespace grimvale
