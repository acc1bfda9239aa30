/*
 * Builds the rows of friends when asked for and keeps the scroll bar in step with the list. The
 * bar's size and visibility both depend on the list's range, so they are worked out again after
 * new rows are set.
 */
#include "src/Systems/Collection/Friends/CollectionFriendView.h"

#include "src/Systems/Collection/Friends/FriendItem.h"
#include "src/UI/CreatorUI/CreatorScrollBar.h"

CollectionFriendView::CollectionFriendView(ListView& list, Node& scrollBar)
    : list_(list), scrollBar_(scrollBar)
{
    list_.setSpacing(10, 5, 0);
    scrollBar_.component<CreatorScrollBar>()->setScrollView(list_);
}

void CollectionFriendView::setDataList(const Value& dataList)
{
    constexpr float kRowHeight = 163, kLongestBar = 594, kShortestBar = 100, kBarLossEachRow = 60;
    // The builder keeps its own Value, since the argument may be a temporary. Rows count from 1.
    list_.setRows(static_cast<int>(dataList.length()), kRowHeight,
                  [dataList](int row, const std::shared_ptr<Node>&) {
                      auto item = std::make_shared<FriendItem>(dataList[row]);
                      item->setName("friend_" + std::to_string(row));
                      return item;
                  });

    auto& control = *scrollBar_.component<CreatorScrollBar>();
    // The bar loses 60 for each row's height of scroll range: a range of 326 is two rows, so 594 -
    // 120 = 474. Long lists stop at 100.
    float height = std::max(kShortestBar, kLongestBar - kBarLossEachRow * list_.range() / kRowHeight);
    control.bar().setSize({control.bar().width(), height});
    control.refreshPercent();
    // Keeps the list shown or hidden as it was, but decides anew whether the bar is needed.
    setVisible(list_.isVisible());
}

void CollectionFriendView::setVisible(bool visible)
{
    list_.setVisible(visible);
    scrollBar_.setVisible(visible && list_.range() > 0);
}
