#include "src/Systems/Lobby/LobbyFooter.h"

#include "engine/widgets/Button.h"
#include "src/Systems/CommonUI/Features.h"
#include "src/Systems/Lobby/TimeBonusNode.h"
#include "src/UI/CreatorUITools.h"

struct LobbyFooter::Entry {
    const char* layout;
    const char* button;
    const char* feature;
};

namespace {

constexpr const char* kLayouts = "header_footer_v2/style1/ui/";
constexpr float kBelowScreen = 19.39f; // the layout's origin
constexpr float kFirst = 307, kSecond = 207, kHeight = 62;

/// What a feature's entry shows of its state, until the feature itself does.
void showPlain(Node& entry, bool isUnlocked)
{
    for (const char* name : {"download_progress", "rank_change", "tip", "root.label_progress"})
        if (Node* part = entry.find(name)) part->setVisible(false);
    for (const char* name : {"lock", "root.lock"})
        if (Node* lock = entry.find(name)) {
            lock->setVisible(!isUnlocked);
            lock->setScale(0.7f);
        }
    if (Node* icon = entry.find("root.icon_bg"); icon && isUnlocked) icon->setColor({255, 255, 255});
}

} // namespace

LobbyFooter::LobbyFooter()
{
    setName("footer");
    CreatorUITools::getInstance().createUi(std::string(kLayouts) + "footer", *this);
    for (const auto& part : children()) part->setPosition(part->position() + Vec2{0, -kBelowScreen});
    need("bonus_place").add(std::make_shared<TimeBonusNode>(std::string(kLayouts) + "cash_bonus_node"));

    addEntry({"mission_node", "enter_btn", "missions"}, -kFirst);
    addEntry({"quest_node", "quest_icon.quest_btn", "quests"}, -kSecond);
    addEntry({"collection_node", "root.btn", "collection"}, kSecond);
    addEntry({"vip_node", "enter_btn", "vip"}, kFirst);
}

void LobbyFooter::addEntry(const Entry& entry, float x)
{
    Node& node =
        need("boxes_node").add(CreatorUITools::getInstance().createUi(std::string(kLayouts) + entry.layout));
    node.setPosition(x, kHeight);
    showPlain(node, Features::isUnlocked(entry.feature));
    auto& button = node.need<Button>(entry.button);
    button.setPressedNode(node);
    button.onClick([feature = entry.feature] { Features::open(feature); });
}
