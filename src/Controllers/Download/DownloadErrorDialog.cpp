#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/UI/Dialog.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

void fetch(const Value& pack)
{
    auto type = static_cast<DOWNLOAD_TYPE>(pack["down_type_enum"].integer());
    Ports::Packages::fetch({DownloadConfig::typeName(type), pack["down_key"]}, {}, {});
}

void hideWhenFetched(CreatorNode& dialog, const Value& pack)
{
    EventCenter::registerObjectEvent(
        EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS,
        [&dialog, key = pack["down_key"]](const Value& fetched) {
            if (fetched["down_key"] == key) dialog.hide();
        },
        dialog);
}

/// A package could not be fetched: {down_type_enum, down_key, msg}. Closes when it comes after all.
class DownloadErrorDialog : public CreatorNode {
public:
    explicit DownloadErrorDialog(const Value& pack) : CreatorNode("commontips/ui/downloadError")
    {
        auto retry = [this, pack] {
            fetch(pack);
            hide();
        };
        UICommonButton::create(root().need("btn_paly"), {.label_str = "RETRY", .touchFunc = retry});
        onClick("root.close_btn", [this] { hide(); });
        hideWhenFetched(*this, pack);
    }
};

/// There is no room for packages: the same, with a `msg` for the player.
class NoRoomDialog : public Dialog {
public:
    explicit NoRoomDialog(const Value& pack)
        : Dialog("NO DOWNLOADS", {{"", pack["msg"].text()}},
                 {{"retry_btn", "RETRY", [pack] { fetch(pack); }}})
    {
        hideWhenFetched(*this, pack);
    }
};

// They wait for no package, since their own may be the one that failed.
const Popup<DownloadErrorDialog> downloadErrorPopup("download_error_pop", {});
const Popup<NoRoomDialog> noRoomPopup("no_room", {});

} // namespace
