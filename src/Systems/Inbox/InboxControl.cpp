/*
 * Turns the stored blocks of leftover event prizes and gifts into a list of InboxMail records, and
 * collects them through the server. getMails builds that list afresh on each call from deep
 * copies, so what a screen holds does not change when the store does. Replies that bring one of
 * the blocks pass through tellNews, which pushes UPDATE_DATA; the badge then recounts and an open
 * dialog reads again. A separate set of known event keys, filled at login, decides which prizes
 * deserve a banner after a keepalive.
 */
#include "src/Systems/Inbox/InboxControl.h"

#include "rules/FeatureRoad/FeatureRoads.h"
#include "src/Common/Feature.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Network/Keeper.h"
#include "src/Ports/Friends.h"
#include "src/Ports/Inbox.h"
#include "src/Ports/Packages.h"
#include "src/Systems/Activity/ActivityBase/BaseActController.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/ActivityEvents.h"
#include "src/Systems/Activity/Generic/ActivityLook.h"
#include "src/UI/Banner.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/RedPointTools.h"

#include <algorithm>
#include <iterator>

namespace {

bool holdsPrize(const Value& content)
{
    return !Rewards::described(content["prize"]).empty();
}

/// An entry without a prize is that of a pass, whose row comes from the passes' package.
bool canBeListed(const InboxMail& mail)
{
    // A road whose stops hold nothing but free games has no prizes here, so without an own class
    // it is left out and just its free games row remains.
    return !mail.prizes().empty() ||
           (!mail.ownClass.empty() && Ports::Packages::isHere({"system", "pass_common"}));
}

// Null when the activity has no controller or one of another type, since dynamic_cast passes null
// through. Callers have to check.
BaseActController* eventOf(const std::string& activityName)
{
    return dynamic_cast<BaseActController*>(ActivityCenterControl::getInstance().getController(activityName));
}

// The class is looked up under the activity's resource key, with "MailItem" as its name unless a
// controller configures another. An unregistered class gives an empty path, and the row is then
// drawn by the general MailItem.
std::string ownMailClassOf(const std::string& activityName)
{
    auto* event = eventOf(activityName);
    std::string path = ActivityCenterControl::getInstance().getResourceKeyByName(activityName) + "/" +
                       (event ? event->config().MAIL_ITEM : "MailItem");
    return ClassRegistry::has(path) ? path : "";
}

/// The key is an activity's id, or the name of a feature that has none.
InboxMail mailOfEntry(const std::string& key)
{
    int id = ActivityQueries::idOf(key);
    std::string name = id < 0 ? key : ActivityQueries::getActivityName(id);
    // The request takes one of two shapes. An activity with id 57 is collected with {id: 57,
    // prize_type: "prize"}, while a feature without an id sends its own key as the prize_type and
    // no id at all.
    return {name, ActivityLook::of(name).title,
            id < 0 ? Value{{"prize_type", key}} : Value{{"id", id}, {"prize_type", "prize"}},
            DataCenter::get("user.inbox_expired_prize")[key].deepCopy(), ownMailClassOf(name)};
}

/// Free games that wait beside the entry's prize.
InboxMail mailOfFeature(InboxMail mail)
{
    for (Value* own : {&mail.request, &mail.content}) *own = own->deepCopy(); // the prize's row keeps its own
    mail.request.set("prize_type", "1");
    mail.content.set("activity_name", mail.activityName);
    mail.ownClass = "Systems/Activity/MiniGame/FeatureMailItem";
    return mail;
}

/// The parts of an entry that are collected by themselves, each from a row of the event's own.
void addPartsOf(const InboxMail& mail, std::vector<InboxMail>& mails)
{
    // Each part needs both a non-empty block in the entry and a registered row class, otherwise it
    // yields no row. The request names the part as its prize_type, so collecting one asks for that
    // part alone. These mails share the content of the entry they came from.
    constexpr std::pair<const char*, const char*> kParts[] = {{"mission_prize", "InboxMissionItem"},
                                                              {"raffle_prize", "InboxRaffleItem"}};
    for (auto [part, itemClass] : kParts) {
        std::string path = mail.activityName + "/" + itemClass;
        if (mail.content[part].empty() || !ClassRegistry::has(path)) continue;
        Value request{{"id", mail.request["id"]}, {"prize_type", part}};
        mails.push_back({mail.activityName, mail.title, request, mail.content, path});
    }
}

} // namespace

Rewards InboxMail::prizes() const
{
    // A plain reward descriptor and the numbered stops are added together. With coins under "2"
    // and free games under "4", the result holds the coins alone.
    Rewards prizes = Rewards::described(content["prize"]);
    for (int stop = 1; stop <= FeatureRoads::kStops; ++stop) {
        Value prize = content[std::to_string(stop)];
        if (prize.has(FeatureRoads::kFreeGames)) continue; // they have a row of their own
        for (const Reward& reward : Rewards::described(prize)) prizes.add(reward);
    }
    return prizes;
}

const Feature<InboxControl> inboxFeature;
const KeptBlock expiredBlock{"inbox_expired_prize", {.storing = Keeping::Storing::Whole}},
    giftsBlock{"gift_list"}, friendsBlock{"friend_system"};

InboxControl::InboxControl()
{
    for (const char* command :
         {"keepalive", "get_gift_list", "inbox_new_gift_spc", "collect_gift", "collect_inbox_expired_prize",
          "collect_coins", "request_friend_card", "send_friend_card"})
        onFirst(command, &InboxControl::tellNews);
    on("request_friend_card", [this](const Value& reply) { onRequestCard(reply, Refusal::usual(reply)); });
    on("send_friend_card", [this](const Value& reply) { onSendCard(reply, Refusal::usual(reply)); });
    // What waits at login is taken as known, so the first keepalive does not announce it as new.
    on("login", [this](const Value&) { told_ = eventsWithPrizes(); });
    on("keepalive", [this](const Value& reply) {
        // A keepalive without the block cannot have changed the entries, so the sets are compared
        // just when it came along.
        if (reply["inbox_expired_prize"].isTable()) announceEventPrizes();
    });
    on("reconnect", [this](const Value&) { updateInboxData(); });
    onEvent(EVENTNAMES::USER::BLOCKS_REFRESHED, [this](const Value&) { updateInboxData(); });
    for (const char* event : {EVENTNAMES::INBOX::UPDATE_DATA, EVENTNAMES::INBOX::UPDATE_RED,
                              EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS}) // a package may bring an event's row
        onEvent(event, [this](const Value&) { refreshCount(); });

    Ports::Friends::openFriends.provide(*this, [this] { showInboxDialog(Tab::Friends); });
    Ports::Friends::isNewToFriends.provide(*this, [] { return getFriendsCount() == 0; });
    Ports::Inbox::openInbox.provide(*this, [this] { showInboxDialog(); });
    Ports::Inbox::sendGetGiftList.provide(*this, [this] { sendGetGiftList(); });
    Ports::Inbox::chestEmailIsShow.provide(*this, holdsPrize);
    Ports::Inbox::getActivityInboxIcon.provide(*this, [](int id, int) {
        std::string name = ActivityQueries::getActivityName(id);
        return name.empty() ? "" : ActivityLook::pictureOf(ActivityLook::of(name).motif);
    });
}

void InboxControl::showInboxDialog(Tab index, std::function<void()> open_callback)
{
    // The popup opens with what the store holds now. The answer to this request reaches it later,
    // through tellNews and UPDATE_DATA.
    sendGetGiftList();
    // Popup data consists of Values, hence the wrapper. It also makes an absent callback harmless,
    // as calling an empty std::function would throw.
    auto opened = [open_callback](const Value&) {
        if (open_callback) open_callback();
        return Value();
    };
    PopupController::getInstance().popupDialogDirectly(
        kPopup, {{"index", index}, {"open_callback", Value::function(opened)}});
}

// --- What waits ---

std::vector<InboxMail> InboxControl::getMails() const
{
    // One entry can give several mails: free games first, then its separate parts, then the entry
    // itself. The entry's mail is moved into the list, so this has to stay the last use of it.
    std::vector<InboxMail> mails;
    Value entries = DataCenter::get("user.inbox_expired_prize"), gifts = DataCenter::get("user.gift_list");
    for (const auto& [key, entry] : entries.fields()) {
        InboxMail mail = mailOfEntry(key.toText());
        if (auto* event = eventOf(mail.activityName); event && event->getMailFeature())
            mails.push_back(mailOfFeature(mail));
        addPartsOf(mail, mails);
        if (canBeListed(mail)) mails.push_back(std::move(mail));
    }
    // Gifts have no activity name and no own class, so MailItem draws them. The gift_id in their
    // request is what collect later tells them by.
    for (const Value& gift : gifts.list())
        if (holdsPrize(gift))
            mails.push_back(
                {"", gift["name"].text("A Gift for You"), {{"gift_id", gift["gift_id"]}}, gift.deepCopy()});
    return mails;
}

InboxMail InboxControl::mailOfEvent(const std::string& activityName)
{
    // Builds the same key that the stored entries use: the id as text, or the name when there is
    // no id. Whether such an entry exists is not checked here.
    int id = ActivityQueries::getActivityID(activityName);
    return mailOfEntry(id < 0 ? activityName : std::to_string(id));
}

void InboxControl::showCountOn(Node& badge)
{
    // One badge is kept at a time; a later call replaces the node of an earlier one.
    badge_ = badge;
    refreshCount();
}

void InboxControl::refreshCount() const
{
    // Counts rows and not entries: an event with a prize, free games and a raffle part adds three.
    // Does nothing while there is no badge.
    if (badge_) RedPointTools::updateCommonRedCount(*badge_, static_cast<int>(getMails().size()));
}

// --- The server ---

void InboxControl::sendGetGiftList() const
{
    Socket::getInstance().send("get_gift_list");
}

void InboxControl::updateInboxData(bool asksServer) const
{
    // The event below goes out at once in either case. A second one follows when the answer brings
    // a block that tellNews looks for.
    if (asksServer) sendGetGiftList();
    EventCenter::pushEvent(EVENTNAMES::INBOX::UPDATE_DATA);
}

// Calls updateInboxData without asking the server. Asking here would let each answer to
// get_gift_list send the next request.
void InboxControl::tellNews(const Value& reply)
{
    if (reply["inbox_expired_prize"].isTable() || reply["gift_list"].isTable() ||
        reply["friend_system"].isTable())
        updateInboxData();
}

/// Also those whose row waits for a package.
std::set<std::string> InboxControl::eventsWithPrizes()
{
    // The sorted order of std::set is needed by the includes and set_difference calls in
    // announceEventPrizes.
    std::set<std::string> keys;
    for (const auto& [key, entry] : DataCenter::get("user.inbox_expired_prize").fields())
        keys.insert(key.toText());
    return keys;
}

void InboxControl::announceEventPrizes()
{
    // The known set is replaced before anything is shown, so the next keepalive does not announce
    // the same events again. Going from {12} to {12, 15} announces 15; going from {12, 15} to {15}
    // means that a prize was collected, and ends at the next line.
    auto before = std::exchange(told_, eventsWithPrizes());
    if (std::ranges::includes(before, told_)) return;
    OnScreen::await(Layer::Bubble, [before] {
        std::vector<std::string> ended; // he may have collected some meanwhile
        std::ranges::set_difference(eventsWithPrizes(), before, std::back_inserter(ended));
        if (ended.empty()) return;
        std::string what =
            ended.size() == 1 ? mailOfEntry(ended.front()).title + " is over." : "Some events are over.";
        Banner::show(what + " Your prizes wait in the inbox!");
    });
}

void InboxControl::sendCollectExpire(const Value& request, Once<Prize> answered)
{
    expired_.send(request, std::move(answered));
}

// Gifts and event prizes go through separate claims with different commands. isCollecting is true
// while either of them waits.
void InboxControl::collect(const InboxMail& mail, Once<Prize> answered)
{
    (mail.request.has("gift_id") ? gift_ : expired_).send(mail.request, std::move(answered));
}
