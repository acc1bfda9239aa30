/*
 * Connects the collection to the rest of the game: it listens to replies and events, offers its
 * functions to other systems through ports, and sends the commands that spend wild cards, gifts,
 * packs and tokens. Login loads the album's copy and remembers the season. After that, each new
 * block from the server leads through onBlockReplaced(), which starts downloads, caps the copy's
 * count, looks for a season change and then tells the screens. Commands go out through the Claim
 * members, and some of them push an event once the caller's callback has run.
 */
#include "src/Systems/Collection/CollectionControl.h"

#include "src/Common/Feature.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Network/Keeper.h"
#include "src/Ports/Services.h"
#include "src/Systems/Collection/CollectionBlock.h"
#include "src/Systems/CommonRewards/Spending.h"
#include "src/UI/Banner.h"
#include "src/UI/RedPointTools.h"

namespace {

/// The callback, followed by an event.
Once<Prize> thenPushEvent(Once<Prize> answered, const char* event)
{
    // The callback runs first, so listeners find its work done. The prize is not looked at here,
    // so the event follows a refused one too.
    return [answered, event](const Prize& prize) {
        answered(prize);
        EventCenter::pushEvent(event);
    };
}

} // namespace

const Feature<CollectionControl> collectionFeature;
const KeptBlock albumBlock{"card_system", {.wholeIn = {"keepalive", "collect_store_card"}}};

CollectionControl::CollectionControl()
{
    on("login", &CollectionControl::onLogin);
    on("enter_lobby", &CollectionControl::onEnterLobby);
    // The spin that unlocks the collection brings its album.
    for (const char* command : {"keepalive", "reconnect", "batch_spin"})
        on(command, &CollectionControl::onKeepalive);
    onEvent(EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { onRefreshDay(); });
    onEvent(EVENTNAMES::USER::BLOCKS_REFRESHED, [this](const Value&) { onBlockReplaced(); });
    providePorts();
}

void CollectionControl::providePorts()
{
    namespace ports = Ports::Collection;
    ports::openAlbum.provide(*this, [this] {
        if (isAvailable()) return popupCollectionDialog(OpenStyle::AtOnce);
        Banner::show("The album is still loading.");
        packages_.downloadResource();
    });
    // A card that getCardInfo() cannot read is judged as a default CardInfo.
    ports::isGoldenCard.provide(
        *this, [](const Value& card) { return getCardInfo(card).value_or(CardInfo{}).isGolden(); });
    ports::showStoredPacks.provide(*this, [] {
        checkCollectStoredCard();
        return checkCanStored();
    });
    ports::isUnlock.provide(*this, &CollectionControl::isUnlock);
    ports::isAvailable.provide(*this, &CollectionControl::isAvailable);
    ports::getUnlockLevel.provide(*this, &CollectionControl::getUnlockLevel);
    ports::getSeason.provide(*this, getShownNumber);
    ports::isSeasonCompleted.provide(*this, isSeasonCompleted);
    ports::getSeasonResourceKey.provide(*this, getSeasonResourceKey);
    ports::getSeasonTask.provide(*this, getSeasonTask);
    ports::getTaskCoins.provide(*this, getTaskCoins);
    ports::getSetCoins.provide(*this, getSetCoins);
    ports::getNewSetCount.provide(*this, [] { return static_cast<int>(getNewSet().size()); });
    ports::getNewSetState.provide(*this, getNewSetState);
    ports::getOpenTime.provide(*this, [](int index) { return getOpenInfo(index).open_ts; });
    ports::handleCollection.provide(*this, [](Node& parent, const std::vector<ports::WonPacks>& packs) {
        return handleCollection(parent, packs, {});
    });
    // The port takes the style as a plain int. The cast does not check it, so callers must pass a
    // value of OpenStyle.
    ports::popupCollectionDialog.provide(*this, [](int style, const Value& params) {
        popupCollectionDialog(static_cast<OpenStyle>(style), params);
    });
    ports::popupCollectPackDialog.provide(
        *this, [this](int style, const Value& params, const Once<>& closed) {
            popupCollectPackDialog(static_cast<OpenStyle>(style), params, closed);
        });
}

// The album's copy and lastSeason_ are not touched here; onLogin() sets both again.
void CollectionControl::reset()
{
    resetGuides();
    resetDownloads();
    clearChooseWild();
    setRealFriendsData({});
}

// --- Lock and packages ---

int CollectionControl::getUnlockLevel() const
{
    // Once the block has an album the collection counts as unlocked from level 1, whatever level
    // the configuration asks for.
    if (getData()["album"]) return 1;
    return static_cast<int>(Services::value("NewUserLevelConfig.collection_system").integer());
}

int CollectionControl::levelsToUnlock() const
{
    // Zero or less means unlocked. With an unlock level of 50, a player at level 30 gets 20, which
    // already allows the packages to download; at level 46 it is 4, which makes the download
    // forced.
    return getUnlockLevel() - User::getInstance().getLevel();
}

int CollectionControl::getRedCount() const
{
    int waiting = isShopSeason() ? 0 : getGiftCount(); // no gift opens any more
    // count() turns a negative number into 0, so one bad entry cannot cancel the packs of another:
    // 3 packs and 2 gifts give 5.
    for (const Value& packs : getStoredCardPack().list()) waiting += CollectionBlock::count(packs);
    // Waiting packs and gifts are shown even while the collection is locked, but the exclamation
    // mark needs it unlocked.
    if (waiting > 0 || !isUnlock()) return waiting;
    return isHasNewCard() || canShowShopRedPoint() ? RedPointTools::kExclamation : 0;
}

DownloadResource::List CollectionControl::getResource()
{
    return {{DOWNLOAD_TYPE::SYSTEM, "collection_pack"},
            {DOWNLOAD_TYPE::SYSTEM, "collection"},
            {DOWNLOAD_TYPE::SYSTEM, getSeasonResourceKey()}};
}

void CollectionControl::checkSeasonChangeAndDownload()
{
    // The exchange stores the new season and hands back the old one, so a change is acted on once.
    // On the first call there is no old season, and nothing is downloaded.
    std::optional<int> before = std::exchange(lastSeason_, getSeason());
    if (before && before != lastSeason_ && isDownloadResLevelAvailable()) packages_.downloadResource();
}

// --- The server's block ---

void CollectionControl::onLogin(const Value&)
{
    // The stored copy must be loaded first: checkSystemCollectCount() saves the copy, and before
    // loading that would replace the stored one with an empty table.
    initSystemData();
    updateGuideMarker(true);
    checkSystemCollectCount();
    // Set directly, so that logging in does not count as a change of season.
    lastSeason_ = getSeason();
    packages_.checkForceDownloadResource();
}

void CollectionControl::onRefreshDay()
{
    updateGuideMarker(false);
    checkSystemCollectCount();
    checkSeasonChangeAndDownload();
}

void CollectionControl::onEnterLobby(const Value&)
{
    downloadNextLineSet();
    downloadThumbnails();
}

void CollectionControl::onKeepalive(const Value& reply)
{
    // Many of these replies carry no block, and then there is nothing to refresh.
    if (reply["card_system"].isTable()) onBlockReplaced();
}

void CollectionControl::onBlockReplaced()
{
    downloadNextLineSet();
    downloadThumbnails();
    checkSystemCollectCount();
    checkSeasonChangeAndDownload();
    // Pushed for every new block, not just the one that unlocks the collection, so listeners must
    // cope with repeats. It comes last, when the copy's count has been capped.
    EventCenter::pushEvent(EVENTNAMES::COLLECTION::UNLOCK_SYSTEM, Value::table());
}

// --- Commands ---

void CollectionControl::sendConsumeWildCard(CardInfo card, Once<Prize> answered)
{
    // While a request is waiting, the card it was sent for is kept, because withExchangedCard()
    // will match the reply with it. A second call must not replace it.
    if (!consumeWildCard_.waiting()) exchangedCard_ = card;
    consumeWildCard_.send({{"set_id", convertSetIdx(card.set_idx)}, {"index", card.card_idx}},
                          thenPushEvent(std::move(answered), EVENTNAMES::COLLECTION::ON_CONSUME_WILD_CARD));
}

/// A server need only tell the album, which has the card by now.
Value CollectionControl::withExchangedCard(const Value& reply)
{
    const CollectionControl& album = getInstance();
    auto [set_idx, card_idx] = album.exchangedCard_;
    bool isInAlbum = reply["card_system"] && album.getCardState(set_idx, card_idx) == CardState::Owned;
    // The reply is passed on as it is when it already names the card, or when the album does not
    // show the card as owned.
    if (!isInAlbum || reply["new_card"]) return reply;
    Value usual = reply.deepCopy(), set = convertSetIdx(set_idx);
    // This is the [set id, card index] form that getCardInfo() reads, so WonCard::ofReward()
    // treats the exchanged card like any other win.
    usual.set("new_card", Value::list({set, card_idx}));
    // The exchanged card was a missing one, so if the set is complete now, this card completed it.
    if (album.isSetCompleted(set_idx)) usual.set("card_set_win", Value::list({set}));
    return usual;
}

void CollectionControl::sendCollectGift(Once<Prize> answered)
{
    collectGift_.send({}, thenPushEvent(std::move(answered), EVENTNAMES::COLLECTION::ON_COLLECT_GIFT));
}

void CollectionControl::sendCollectPack(Once<Prize> answered)
{
    collectPack_.send({}, std::move(answered), [this] {
        // Without an argument getData() is the server's block, so the packs are cleared there and
        // not in the copy.
        getData().set("store_card", {});
        refreshGooglePlayTask();
    });
}

void CollectionControl::sendBuyCardStoreProduct(int index, int num, const Once<Prize>& answered)
{
    // The command is sent with the callback that Spending passes in, not with the caller's own, so
    // the answer goes back through Spending.
    Spending::getInstance().start(getStoreTokenCount, answered, [&](const Once<Prize>& bought) {
        buyProduct_.send({{"index", index}, {"num", num}}, bought);
    });
}

void CollectionControl::onBuyCardStoreProduct(const Value& reply)
{
    if (reply["card_system"]) {
        EventCenter::pushEvent(EVENTNAMES::COLLECTION::UPDATE_MAIN, Value::table());
        refreshGooglePlayTask();
    }
    // Sent whether or not the reply brought a block. Listeners get their own copy of the reply.
    EventCenter::pushEvent(EVENTNAMES::COLLECTION::BUY_CARD_STORE_PRODUCT, reply.deepCopy());
}
