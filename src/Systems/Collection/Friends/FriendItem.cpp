/*
 * Draws one friend and keeps its tick in line with the shared choice. A tap updates the
 * controller's list and then pushes the event, at which the rows, the tapped one included, read
 * their `state` again. That is how the tick leaves the friend chosen before.
 */
#include "src/Systems/Collection/Friends/FriendItem.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/Inbox/InboxControl.h"
#include "src/UI/CreatorUITools.h"

FriendItem::FriendItem(Value entry)
    : entry_(std::move(entry)),
      root_(add(CreatorUITools::getInstance().createUi("collection/ui/item_friend")).need("root"))
{
    root_.need<Sprite>("head").setPicture(InboxControl::getFriendPicture(entry_));
    root_.need<Label>("label_name").setText(CollectionControl::getFriendDisplayName(entry_));
    auto& button = root_.need<Button>("btn");
    button.setPressedNode(root_.need("box"));
    button.onClick([this] { choose(); });
    // A row may be built after the choice was made, so it cannot wait for the next event.
    showChoice();
    EventCenter::registerObjectEvent(
        EVENTNAMES::COLLECTION::CLICK_FRIEND_ITEM, [this](const Value&) { showChoice(); }, *this);
}

void FriendItem::choose() const
{
    // Must come before the event, whose listeners read the new `state`.
    CollectionControl::getInstance().updateRealFriendsData(entry_["user_id"]);
    EventCenter::pushEvent(EVENTNAMES::COLLECTION::CLICK_FRIEND_ITEM, {{"user_id", entry_["user_id"]}});
}

void FriendItem::showChoice()
{
    for (const char* mark : {"chosen", "box.check"})
        root_.need(mark).setVisible(entry_["state"].integer() == 1);
}
