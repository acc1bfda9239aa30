#include "src/Systems/CommonRewards/RewardFlight.h"

#include "engine/scene/Stage.h"
#include "src/Model/User.h"

namespace {

Vec2 anchorOf(const Node& node)
{
    return node.parent() ? node.parent()->toWorld(node.position()) : Vec2{};
}

double flyCoins(const Node& from, double coins, Node& flyNode)
{
    User& user = User::getInstance();
    auto header = user.header();
    double seconds = header ? header->flyCoins(anchorOf(from), user.getCoins(), coins, flyNode) : 0;
    user.addCoins(coins, true);
    return seconds;
}

double flyChips(const Node& from, double chips, Node& flyNode)
{
    User& user = User::getInstance();
    auto header = user.header();
    return header ? header->flyChips(anchorOf(from), user.getChips(), chips, flyNode) : 0;
}

} // namespace

double RewardFlight::flyCoinsOnButton(const Node& button, double coins)
{
    return flyCoins(button, coins, *Stage::shared().scene());
}

double RewardFlight::flyChipsOnButton(const Node& button, double chips)
{
    return flyChips(button, chips, *Stage::shared().scene());
}

double RewardFlight::commonShowRewards(const Value& rewards, Node& node, Node* flyNode)
{
    Node& sky = flyNode ? *flyNode : node;
    auto startOf = [&node](const char* child) -> Node& {
        Node* found = node.find(child);
        return found ? *found : node;
    };
    double seconds = 0;
    if (rewards["coins"]) seconds = flyCoins(startOf("coins"), rewards["coins"].toNumber(), sky);
    double chips = rewards["chips"].toNumber();
    if (chips > 0) {
        seconds = flyChips(startOf("chips"), chips, sky) + 1;
        User::getInstance().addChips(chips, true);
    }
    return seconds;
}
