#pragma once

#include "src/Systems/Activity/ActivityMulti/ActivityMultiConfig.h"
#include "src/UI/Popup/PopupController.h"

/// Answers which activities of a combo run, and makes its advert and its dialog. It keeps nothing.
namespace ActivityMultiController {

using Entry = ActivityMultiConfig::Entry;

/// The entries that can be played now, in the order of the configuration.
std::vector<Entry> getOpenComboConfig(std::string_view combo_name);
inline bool checkIsCanShowRecommend(std::string_view combo_name)
{
    return !getOpenComboConfig(combo_name).empty();
}
/// The packages of the open entries' popups.
std::vector<PopupEntry::Package> getComboDownloadInfoList(std::string_view combo_name);

/// The entry's own popup, not shown; null while its package is missing, and when it cannot be made.
std::shared_ptr<CreatorNode> createContentForSlot(const Entry& entry);
/// Opens the combo's dialog at once, when its packages have come.
void popupActivityMultiByComboName(std::string_view combo_name, Once<Value> callback = {});
/// The combo's advert, which opens that dialog.
std::shared_ptr<Node> createRecommendNode(std::string_view combo_name, Size size);

} // namespace ActivityMultiController
