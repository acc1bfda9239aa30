/*
 * Makes the adverts that fill a slot. The makers get a node from a layout, a class, a service or a
 * controller and hand it to place, which centres it in the slot or passes on null when there is
 * none. countdown and looping wrap another advert and work on the node that it returns, so they
 * must accept null. Only layout falls back on the generic poster; with the other makers the slot
 * stays empty.
 */
#include "engine/core/Text.h"
#include "engine/skeleton/Skeleton.h"
#include "src/Ports/Services.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/ActivityController.h"
#include "src/Systems/Activity/Generic/ActivityPoster.h"
#include "src/Systems/Activity/Registry/Vocabulary.h"
#include "src/Systems/CommonUI/CommonCountDownNode.h"
#include "src/UI/CreatorUITools.h"

namespace ActivityRows {

namespace {

/// The layout, shrunk to the slot; null when it is missing, or would leave much of the slot's width empty.
/// The first node below its root is its board.
std::shared_ptr<Node> fittedLayout(const std::string& path, Size slot)
{
    constexpr float kLeastShare = 0.7f;
    if (!CreatorUITools::getInstance().hasLayout(path)) return nullptr;
    auto advert = CreatorUITools::getInstance().createUi(path);
    Node* root = advert->find("root");
    // Without a root, or with a root that has no children, the board stays empty and the layout is
    // returned below without scaling.
    Rect board =
        root && !root->children().empty() ? root->local().bounds(root->children().front()->box()) : Rect{};
    if (board.width <= 0 || board.height <= 0) return advert;
    // The 1 keeps small boards from growing. In a 200 x 100 slot, a 400 x 100 board gets scale 0.5
    // and fills the width; a 200 x 200 board also gets 0.5, but its 100 is less than the 140
    // required, so it is turned down.
    float scale = std::min({1.0f, slot.width / board.width, slot.height / board.height});
    advert->setScale(scale);
    return board.width * scale >= kLeastShare * slot.width ? advert : nullptr;
}

} // namespace

Node* place(Node& parent, const std::shared_ptr<Node>& advert)
{
    if (!advert) return nullptr;
    advert->setPosition(parent.width() / 2, parent.height() / 2);
    return &parent.add(advert);
}

void showPart(Node& advert, std::string_view path, bool isShown)
{
    if (Node* part = advert.find(path)) part->setVisible(isShown);
}

void showTimeLeft(Node& advert, const char* host, std::function<double()> secondsLeft)
{
    Node* holder = advert.find("root." + std::string(host));
    if (!holder) holder = advert.find("root.time_node"); // the generic poster's
    // The name set below is what this looks for, so a second call does not put another clock on
    // the same node.
    if (!holder || holder->find("countdown")) return;
    auto& time = holder->add(std::make_shared<CommonCountDownNode>(), 1);
    time.setName("countdown");
    time.updateWithTime(std::move(secondsLeft));
}

Value slotSize(const Node& parent)
{
    return {{"width", parent.width()}, {"height", parent.height()}};
}

Advert layout(const char* name)
{
    return [name](const Row& row, Node& parent, const Value&) {
        std::string path = replaceAll(name, "@", row.name);
        // With the plain key "abc", "adv" becomes "activities/abc/ui/adv". A name with a slash is
        // already a path and is left alone.
        if (path.find('/') == path.npos) path = "activities/" + row.plainKey() + "/ui/" + path;
        auto own = fittedLayout(path, parent.size());
        return place(parent, own ? own : std::make_shared<ActivityPoster>(row.name, parent.size()));
    };
}

Advert countdown(Advert advert, const char* host)
{
    return [advert = std::move(advert), host](const Row& row, Node& parent, const Value& slot) {
        Node* node = advert(row, parent, slot);
        // Copies the name instead of referring to the row, because the clock keeps this function
        // after the call has ended and asks for the time left anew.
        auto left = [name = row.name] {
            return ActivityCenterControl::getInstance().getActivityLeftTime(name);
        };
        if (node) showTimeLeft(*node, host, left);
        return node;
    };
}

Advert looping(Advert advert, std::vector<std::pair<std::string, std::string>> animations)
{
    return [advert = std::move(advert), animations = std::move(animations)](const Row& row, Node& parent,
                                                                            const Value& slot) {
        Node* node = advert(row, parent, slot);
        if (!node) return node;
        // Names are looked up below the root, and those that this advert lacks are skipped, so one
        // list can serve layouts with different parts.
        for (const auto& [name, animation] : animations)
            if (auto* skeleton = node->find<Skeleton>("root." + name)) skeleton->play(animation, true);
        return node;
    };
}

Advert packageAd(const char* classKey)
{
    return [classKey](const Row& row, Node& parent, const Value&) {
        return place(parent, ActivityPackages::createObject<Node>(row.name, classKey, slotSize(parent)));
    };
}

Advert moduleAd(const char* path)
{
    return [path](const Row&, Node& parent, const Value&) {
        return place(parent, ClassRegistry::create<Node>(path, slotSize(parent)));
    };
}

Advert serviceAd(const char* question)
{
    return [question](const Row&, Node& parent, const Value&) {
        return place(parent, Services::value(question, slotSize(parent)).object<Node>());
    };
}

Advert controllerAd(Owner owner)
{
    return [owner](const Row& row, Node& parent, const Value&) {
        ActivityController* controller = controllerOf(row, owner);
        // A missing controller means no advert; it may appear when the slot is built again later.
        return controller ? place(parent, controller->createLobbyAd(slotSize(parent))) : nullptr;
    };
}

Node* moneyBankAd(const Row&, Node& parent, const Value&)
{
    // Here the service is given a class name instead of the slot's size, so the node is centred
    // but not told how large the slot is.
    return place(parent, Services::value("moneyBankCtl.createSrcObject", "MoneyBankLobbyAd").object<Node>());
}

} // namespace ActivityRows
