#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

/// A package could not be fetched: {down_type_enum, down_key, msg}. Closes when it comes after all.
class DownloadErrorDialog : public CreatorNode {
public:
    explicit DownloadErrorDialog(const Value& pack) : CreatorNode("commontips/ui/downloadError")
    {
        auto retry = [this, type = static_cast<DOWNLOAD_TYPE>(pack["down_type_enum"].integer()),
                      key = pack["down_key"]] {
            Ports::Packages::fetch({DownloadConfig::typeName(type), key}, {}, {});
            hide();
        };
        UICommonButton::create(root().need("btn_paly"), {.label_str = "RETRY", .touchFunc = retry});
        onClick("root.close_btn", [this] { hide(); });
        EventCenter::registerObjectEvent(
            EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS,
            [this, key = pack["down_key"]](const Value& fetched) {
                if (fetched["down_key"] == key) hide();
            },
            *this);
    }
};

// It waits for no package, since its own may be the one that failed.
const Popup<DownloadErrorDialog> downloadErrorPopup("download_error_pop", {});

} // namespace
