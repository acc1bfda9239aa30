/*
 * Compares the plain belongings that need no feature's own rules, such as coins, level and
 * avatars. Most of the work lies in choosing where the client's value is read.
 */
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Ports/HeaderFooter.h"
#include "tools/holdings/Holding.h"

namespace {

// A bare name stands for a block that both sides keep under that name. Coins that the header has
// yet to show are added to the client's, or they would be reported as missing.
const Holding commonHoldings[] = {
    {"coins", [] { return User::getInstance().getCoins() + Ports::HeaderFooter::unshownCoins(); },
     [](const Player& player) { return player.coins; }},
    {"chips", [] { return User::getInstance().getChips(); },
     [](const Player& player) { return player.chips; }},
    {"level", [] { return User::getInstance().getLevel(); },
     [](const Player& player) { return player.level; }},
    "bucks",
    "stamp",
    "quest",
    {"vip boost", [] { return DataCenter::get("user.vip.vboost_end").number(); },
     [](const Player& player) { return player.data["vip"]["vboost_end"].number(); }},
    "avatar_list",
    "frame_list",
    "bg_list",
    "title_list",
};

} // namespace
