#pragma once

#include "engine/widgets/ListView.h"

/// Fills a layout's list with rows of friends, named `friend_1` and so on, and fits its scroll bar to them.
class CollectionFriendView {
public:
    CollectionFriendView(ListView& list, Node& scrollBar);

    /// Shows these friends from the top. A list that fits its view has no bar and does not scroll.
    void setDataList(const Value& dataList);
    void setVisible(bool visible);

private:
    ListView& list_;
    Node& scrollBar_;
};
