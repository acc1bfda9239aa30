#pragma once

#include "engine/widgets/ListView.h"
#include "src/Systems/ZezuRerez/RaroDozuvThemeItem.h"

/// The list of Zezu Rerez themes. Its anchor is the middle of its upper edge.
class RaroDozuvThemeScrollView : public ListView {
public:
    RaroDozuvThemeScrollView(float groupHeight, const std::vector<RaroDozuvThemeItem::Entry>& dataList)
    {
        setName("theme_list");
        setSize({680, groupHeight});
        setAnchor(0.5f, 1);
        setSpacing(5, 20, 5);
        setRows(static_cast<int>(dataList.size()), RaroDozuvThemeItem::kHeight,
                [this, dataList](int row, const auto&) {
                    auto& item = items_[row];
                    if (!item)
                        item = std::make_shared<RaroDozuvThemeItem>(dataList[static_cast<size_t>(row) - 1]);
                    auto cell = std::make_shared<Node>(); // the list would hand a bare item to another row
                    item->changeParent(*cell, false);
                    return cell;
                });
    }

private:
    std::map<int, std::shared_ptr<Node>> items_; // by row; kept while out of view
};
