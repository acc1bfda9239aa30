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
                [dataList](int row, const auto&) {
                    return std::make_shared<RaroDozuvThemeItem>(dataList[static_cast<size_t>(row) - 1]);
                });
    }
};
