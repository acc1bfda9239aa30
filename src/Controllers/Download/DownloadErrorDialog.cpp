#include "src/Common/ClassRegistry.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/UI/Popup/CreatorNode.h"
#include "src/UI/UICommonButton.h"

namespace {

/// A package could not be fetched: {down_type_enum, down_key, msg}.
class DownloadErrorDialog : public CreatorNode {
public:
    explicit DownloadErrorDialog(const Value& pack) : CreatorNode("commontips/ui/downloadError")
    {
        auto retry = [this, type = static_cast<DOWNLOAD_TYPE>(pack["down_type_enum"].integer()),
                      key = pack["down_key"]] {
            DownloadController::getInstance().download(type, key);
            hide();
        };
        UICommonButton::create(root().need("btn_paly"), {.label_str = "RETRY", .touchFunc = retry});
        onClick("root.close_btn", [this] { hide(); });
    }
};

const ClassRegistry::Entry entry("UI/Dialog/DownloadErrorDialog", [](const Value& data, const Once<>&) {
    return std::make_shared<DownloadErrorDialog>(data);
});

} // namespace
