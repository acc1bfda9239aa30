/*
 * Lets the player search for and choose one friend, then hands the choice with the card to the
 * derived dialog. Two views share the same space: the full list of friends, and the results that
 * replace it during a search. A tapped row arrives as CLICK_FRIEND_ITEM, whichever view it is in,
 * and its user id is kept until the main button passes it to onConfirm. Searching or clearing
 * leaves that choice in place.
 */
#include "src/Systems/Collection/Friends/CollectionFriendDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/widgets/EditBox.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Collection/Cards/CollectionCardItem.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/Inbox/InboxControl.h"
#include "src/UI/ActionTools.h"

CollectionFriendDialog::CollectionFriendDialog(const Value& data, const Look& look)
    : CreatorNode("collection/ui/collection_ask_card"), card_{static_cast<int>(data["set_idx"].integer(1)),
                                                              static_cast<int>(data["card_idx"].integer(1))},
      buttonPicture_(format("#collection/textures/uncompress/%s", look.button)),
      main_(onClick("root.btn_main", [this] { onClickMain(); })), search_(root().need("node_search")),
      input_(search_.need<EditBox>("input_node")),
      friends_(root().need<ListView>("node_view1"), root().need("scroll_bar1")),
      results_(search_.need<ListView>("node_result.node_view2"), search_.need("node_result.scroll_bar2"))
{
    onClick("root.btn_close", [this] { hide(); });
    // Grey until chooseFriend swaps the picture. The button still takes taps, so that onClickMain
    // can point out the missing choice.
    main_.setPictures(buttonPicture_ + "_grey.png");
    root().need<Sprite>("ribbon").setPicture(format("#collection/textures/friends/%s.png", look.ribbon));
    root().need<Label>("label_title").setText(look.title);
    root().need<Label>("label_card").setText('"' + data["card_name"].text() + '"');
    root()
        .need("node_card")
        .add(std::make_shared<CollectionCardItem>(
            CollectionCardItem::Options{.set_idx = card_.set_idx,
                                        .card_idx = card_.card_idx,
                                        .state = CollectionCardItem::CardState::Owned,
                                        .show_dump = true,
                                        .hide_btn = true}));

    auto& collection = CollectionControl::getInstance();
    // A deep copy, because choosing a friend changes `state` in these entries and the inbox's own
    // list must not change with it. It has to be set before the view reads it back.
    collection.setRealFriendsData(InboxControl::getRealFriendsData().deepCopy());
    friends_.setDataList(collection.getRealFriendsData());
    initSearchBar();
    EventCenter::registerObjectEvent(
        EVENTNAMES::COLLECTION::CLICK_FRIEND_ITEM,
        [this](const Value& chosen) { chooseFriend(chosen["user_id"]); }, *this);
}

// --- Searching ---

void CollectionFriendDialog::initSearchBar()
{
    onClick("root.node_search.btn_search", [this] { onClickSearch(); });
    Button& clear = onClick("root.node_search.btn_clear", [this] { onClickClear(); });
    Node& placeholder = search_.need("label_default");
    input_.setManyLines(false);
    input_.began = [&placeholder] { placeholder.setVisible(false); };
    // The clear button is the only way back from the results, so it stays while they are shown.
    input_.changed = [this, &clear] {
        clear.setVisible(!input_.text().empty() || search_.need("node_result").isVisible());
    };
    input_.returned = [this] { onClickSearch(); };
    // Emptying the field by hand leaves the results up but forgets the last search, so typing the
    // same name again searches anew.
    input_.ended = [this, &placeholder] {
        placeholder.setVisible(input_.text().empty());
        if (input_.text().empty()) lastText_.clear();
    };
    // Brings the bar to its starting state: no text, no results, the friends in view.
    onClickClear();
}

void CollectionFriendDialog::onClickSearch()
{
    std::string text = trim(input_.text());
    // The button and the keyboard's return both lead here. Repeating a search would rebuild the
    // same rows and lose the scroll position; "Ann " after "Ann" counts as the same, since the
    // text is trimmed.
    if (text.empty() || text == lastText_) return;
    results_.setDataList(CollectionControl::getInstance().getSearchFriendsData(text));
    showResults(true);
    lastText_ = text;
}

void CollectionFriendDialog::onClickClear()
{
    // The button and the placeholder are set here directly, so the result does not depend on
    // setText running the callbacks of the input.
    input_.close();
    input_.setText("");
    search_.need("btn_clear").setVisible(false);
    search_.need("label_default").setVisible(true);
    results_.setDataList({});
    showResults(false);
    // Without this, a search for the same words right after clearing would be skipped as a repeat.
    lastText_.clear();
}

void CollectionFriendDialog::showResults(bool inSearchFlag)
{
    search_.need("node_result").setVisible(inSearchFlag);
    friends_.setVisible(!inSearchFlag);
}

// --- Choosing ---

void CollectionFriendDialog::chooseFriend(const Value& user_id)
{
    clickUserID_ = user_id;
    main_.setPictures(buttonPicture_ + ".png");
}

void CollectionFriendDialog::onClickMain()
{
    // Until a row has been tapped there is no id, and the title blinks in place of a request.
    if (!clickUserID_.exists()) return ActionTools::redBlinkNode(root().need("label_title"));
    // The request carries the converted set id, while the card keeps its plain index within the
    // set.
    onConfirm({{"uid", clickUserID_},
               {"set_id", CollectionConfig::convertSetIdx(card_.set_idx)},
               {"index", card_.card_idx}});
}
