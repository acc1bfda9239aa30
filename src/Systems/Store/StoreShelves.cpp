/*
 * Builds the store's goods from the server's store info and hangs them one below the other.
 * length_ is the cursor that all sections share: it grows with each hung node, and at the end it
 * is the length that the page scrolls over. The packs become cards through StorePack, whose buy()
 * is tied to the card's button by sell(). The free coins' card is the one that changes state
 * later: it is redrawn after a reply, a user event or the end of its countdown.
 */
#include "src/Systems/Store/StoreShelves.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "rules/CashBonus/FreeCoinRules.h"
#include "rules/Store/StoreItems.h"
#include "src/Common/FONTS.h"
#include "src/Common/ServerClock.h"
#include "src/Controllers/Purchase/Commodity.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Activity/LobbyAdverts.h"
#include "src/Systems/CommonUI/CommonCountDownNode.h"
#include "src/Systems/Store/StoreControl.h"
#include "src/Systems/Store/StorePack.h"
#include "src/Systems/VIP/VIPController.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"

namespace {

constexpr float kHeadingHeight = 64;

void setShelfPicture(Node& card, const char* path, const std::string& name)
{
    card.need<Sprite>(path).setPicture("#store/textures/store/" + name + ".png");
}

/// What is on sale while the server names no packs.
Value plainCoins()
{
    // Each pack's cash equals its price. Without a bonus or a mark, these cards show neither seal
    // nor ribbon.
    Value packs = Value::table();
    for (double price : STORE_ITEMS::kPlainCoinPrices)
        packs.add({{"item_id", STORE_ITEMS::idOf(0, 0, price)}, {"benefits", {{"cash", price}}}});
    return packs;
}

/// The card packs that come on top.
void showCardPacks(Node& badge, const StorePack& pack)
{
    int64_t count = 0;
    Value kinds = pack.benefits()["card_pack"];
    // The sum over all tiers: [[1, 2], [3, 1]] gives "+3". The limit applies to each count, and
    // the 64-bit sum has room for many of them.
    for (const Value& kind : kinds.list()) count += kind[2].countUpTo(INT32_MAX); // [tier, count]
    badge.setVisible(count > 0);
    badge.need<Label>("label").setText("+" + std::to_string(count));
}

} // namespace

StoreShelves::StoreShelves(std::string where, std::function<void()> collected)
    : where_(std::move(where)), collected_(std::move(collected))
{
    // The calls below set the order on the page, as each section starts where length_ stands.
    setName("goods");
    addFreeCoins();
    if (auto adverts = LobbyAdverts::createStoreCarousel({688, 160})) hang(adverts, 172);
    addCoinPacks();
    // Has to be read between the coin and chip packs. It excludes what hangs later, and is set
    // even when there are no chips.
    chipsOffset_ = length_;
    addChipPacks();
    addVipBoost();
}

Node& StoreShelves::hang(const std::shared_ptr<Node>& node, float height)
{
    // Nodes are placed by their middle, and y falls downwards. The free coins of 134 lie at -67;
    // the adverts, with 172 for a carousel of 160, then lie at -134 - 86 = -220 and leave length_
    // at 306.
    node->setPosition(0, -length_ - height / 2);
    length_ += height;
    return add(node);
}

Node& StoreShelves::hangLayout(const char* layout, const std::string& name, float height)
{
    Node& node = hang(CreatorUITools::getInstance().createUi(std::string("store/ui/") + layout), height);
    // The name is how need() finds the card again, as the free coins' methods do with
    // "free_coins".
    node.setName(name);
    return node;
}

void StoreShelves::sell(Node& card, const StorePack& pack)
{
    card.need<Label>("btn_buy.label").setText(pack.priceText());
    // The pack is copied into the handler, since the caller's own ends with its loop or method.
    // Chips and the VIP boost are sold under the same commodity; buy() tells them apart by their
    // benefits.
    card.need<Button>("btn_buy").onClick([this, pack] { pack.buy(Commodity_Config::STORE_COINS, where_); });
}

// --- The daily free coins ---

void StoreShelves::addFreeCoins()
{
    // Without the card there is no listener either, so showFreeCoins() can rely on finding it.
    if (!StoreControl::info().has("free_coins")) return;
    Node& card = hangLayout("free_coins", "free_coins", 134);
    card.need("wait.time_node").add(std::make_shared<CommonCountDownNode>()).setName("countdown");
    card.need<Button>("btn_collect").onClick([this] { collectFreeCoins(); });
    ActionTools::respirationNode(card.need("heap.picture"));
    // Bound to this node, so the listener ends with the shelves when the page is stocked anew.
    EventCenter::registerObjectEvent(
        EVENTNAMES::USER::BLOCKS_REFRESHED, [this](const Value&) { showFreeCoins(); }, *this);
    showFreeCoins();
}

void StoreShelves::showFreeCoins()
{
    auto& store = StoreControl::getInstance();
    Node& card = need("free_coins");
    bool isReady = store.secondsToFreeCoins() <= 0;
    card.need<Label>("amount").setText(isReady ? StorePack::formatCoins(store.getFreeCoins()) : "COLLECTED");
    card.need("btn_collect").setVisible(isReady);
    // Undoes the disabling in collectFreeCoins(), so that the player can try again after a
    // failure.
    card.need<Button>("btn_collect").setEnabled(true);
    card.need("wait").setVisible(!isReady);
    if (isReady) return;
    // At zero the countdown calls this method again, which then takes the ready branch and brings
    // the button back.
    card.need<CommonCountDownNode>("wait.time_node.countdown")
        .updateWithTime([&store] { return store.secondsToFreeCoins(); }, [this] { showFreeCoins(); });
}

void StoreShelves::collectFreeCoins()
{
    // Disabled until a reply or its absence is known, so a second tap cannot send another request.
    need<Button>("free_coins.btn_collect").setEnabled(false);
    // The shelves may be gone when the reply comes, because the page was closed or restocked; the
    // handle tells.
    auto answered = [self = Handle(*this)](const Prize& prize) {
        if (!self) return;
        // An empty prize means that nothing was paid: the card is redrawn, and the page's result
        // stays as it was.
        if (!prize.empty()) {
            self->collected_();
            prize.flyFrom(self->need("free_coins.heap")); // names the amount unless the card still does
        }
        self->showFreeCoins();
    };
    auto unanswered = [self = Handle(*this)] {
        if (!self) return;
        self->showFreeCoins();
        // Time left to wait shows that the coins were credited although no reply came, so the page
        // still reports them as collected. Nothing flies, as the prize is unknown here.
        if (StoreControl::getInstance().secondsToFreeCoins() > 0)
            self->collected_(); // only the reply is lost
    };
    StoreControl::getInstance().collectFreeCoins({answered, unanswered});
}

// --- The packs ---

void StoreShelves::addCoinPacks()
{
    Value told = StoreControl::info()["coin_packs"], packs = told.empty() ? plainCoins() : told;
    for (int number = 1; const Value& record : packs.list()) {
        StorePack pack(record);
        // Any other mark is ignored, as just these two have a ribbon picture here.
        bool isMarked = pack.mark() == "best" || pack.mark() == "popular";
        // Added before the card is hung, so the gap lies above it: at a length_ of 306, a marked
        // card of 158 has its middle at -306 - 6 - 79 = -391.
        if (isMarked) length_ += 6; // the ribbon stands out above the card
        Node& card = hangLayout("coin_pack", "coins_" + std::to_string(number++), 158);
        setShelfPicture(card, "heap.picture",
                        "coins_" + std::to_string(StoreControl::getIconIdx(pack.price())));
        card.need<Label>("amount").setText(pack.coinsText());
        pack.showBonus(card.need("bonus"));
        showCardPacks(card.need("card_packs"), pack);
        pack.showUsualCoins(card.need<Label>("was"));
        // Relies on showUsualCoins() having just set the visibility. With no struck-out amount
        // beside it, the amount moves to a height of its own.
        if (!card.need("was").isVisible()) card.need("amount").setPosition(card.need("amount").x(), 2);
        for (const char* trimming : {"ribbon", "shine"}) card.need(trimming).setVisible(isMarked);
        if (isMarked) {
            setShelfPicture(card, "card", "row_marked");
            setShelfPicture(card, "ribbon", "ribbon_" + pack.mark());
            ActionTools::respirationNode(card.need("bonus"));
        }
        // The private level's bonus is part of the amount already.
        if (Node* badge =
                AchievementController::getInstance().createBefinitsNode(card, false, PrivateBenefit::Store)) {
            badge->setPosition(card.need("btn_buy").x(), -44);
            badge->setScale(0.72f);
            badge->setRotation(0);
        }
        sell(card, pack);
    }
}

void StoreShelves::addChipPacks()
{
    constexpr int kAcross = 3;
    constexpr float kPitch = 234;
    Value packs = StoreControl::info()["chip_packs"];
    // Leaves before the heading is hung, so an empty shelf takes no room.
    if (packs.empty()) return;
    hangLayout("heading", "chips_heading", kHeadingHeight).need<Label>("label").setText("CHIPS");
    Node* shelf = nullptr;
    for (int index = 0; const Value& record : packs.list()) {
        StorePack pack(record);
        // Index is raised here, so names and pictures count from 1 while columns count from 0. The
        // fourth pack gets column 0 on a new row, the name chips_4 and, as pictures end at 3, the
        // picture chips_3.
        int column = index++ % kAcross;
        if (column == 0) shelf = &hang(std::make_shared<Node>(), 334);
        Node& card = shelf->add(CreatorUITools::getInstance().createUi("store/ui/chip_pack"));
        card.setName("chips_" + std::to_string(index));
        // The columns lie at -234, 0 and 234 around the row's middle.
        card.setPosition(kPitch * static_cast<float>(column - 1), 0);
        setShelfPicture(card, "heap.picture", "chips_" + std::to_string(std::min(index, kAcross)));
        card.need<Label>("amount").setText(FONTS::format(pack.benefits()["chips"].number(), true));
        pack.showBonus(card.need("bonus"));
        showCardPacks(card.need("card_packs"), pack);
        sell(card, pack);
    }
}

void StoreShelves::addVipBoost()
{
    StorePack pack(StoreControl::info()["vip_boost"]);
    // A missing `vip_boost` has no item_id either, so this covers an offer that the server does
    // not make.
    if (!pack.isOnSale()) return;
    hangLayout("heading", "vip_heading", kHeadingHeight).need<Label>("label").setText("VIP BOOST");
    Node& card = hangLayout("vip_pack", "vip_boost", 184);
    auto& vip = VIPController::getInstance();
    card.need<Label>("amount").setText(
        Reward{RewardKind::VipBoost, pack.benefits()["vboost"].number()}.amountText());
    card.need<Label>("about").setText("Time bonus x" +
                                      FONTS::formatNumber(FreeCoinRules::vipMultiplier(vip.getVipLevel())));
    Label& left = card.need<Label>("left");
    // Runs on the label itself and so ends with it. Reading the end time in each frame lets a
    // boost bought on this page show without a rebuild.
    left.run(eachFrame([&left, &vip](double) {
        double seconds = ServerClock::getTsLeftTimeNew(vip.getVipBoostEndTs());
        left.setText(seconds > 0 ? "Active: " + CountDownLabel::text(seconds) : "Starts at once");
    }));
    sell(card, pack);
}
