#pragma once

#include "rules/Collection/CollectionConfig.h"
#include "src/Systems/Collection/Friends/CollectionFriendView.h"
#include "src/UI/Popup/CreatorNode.h"

class EditBox;

/// Base of the dialogs in which the player picks one friend for a card, from a list that can be searched.
class CollectionFriendDialog : public CreatorNode {
protected:
    struct Look {
        const char* title;  // the words above the card's name
        const char* ribbon; // a picture's name, without folder and extension
        const char* button; // the same; the grey one ends in "_grey"
    };

    /// `data` is {set_idx, card_idx, card_name}.
    CollectionFriendDialog(const Value& data, const Look& look);

    /// The main button was tapped with a friend chosen. `request` is {uid, set_id, index}.
    virtual void onConfirm(const Value& request) = 0;

private:
    void initSearchBar();
    void onClickSearch();
    void onClickClear();
    void showResults(bool inSearchFlag);
    void chooseFriend(const Value& user_id);
    void onClickMain();

    CardInfo card_;
    std::string buttonPicture_;
    Button& main_;
    Node& search_;
    EditBox& input_;
    CollectionFriendView friends_, results_;
    Value clickUserID_;
    std::string lastText_;
};
