#include "src/Controllers/Download/DownloadController.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

/// A package could not be fetched: {down_type_enum, down_key, msg}.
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
    }
};

// It waits for no package, since its own may be the one that failed.
const Popup<DownloadErrorDialog> downloadErrorPopup("download_error_pop", {});

} // namespace
