#include "src/StartList.h"

#include "src/Common/ScreenControl.h"
#include "src/Common/ScriptErrorMsg.h"
#include "src/Config/Config.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/Community/FaceBook/FaceBookControl.h"
#include "src/Systems/Community/FaceBook/FaceBookDialogs.h"
#include "src/Systems/DeepLink/DeepLinkControl.h"
#include "src/Systems/DeepLink/GiftLinkDialogs.h"
#include "src/Systems/FortuneChest/FortuneChestController.h"
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"
#include "src/Systems/Lobby/LobbyControl.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/Systems/Lobby/TimeBonusControl.h"
#include "src/UI/Dialog/SystemPopups.h"
#include "src/UI/LoadingMark.h"

std::vector<Entrance::Module> startList()
{
    return {
        {"Include", [] { ScriptErrorMsg::install(), ScreenControl::getInstance(); }},
        {"config", [] { Config::version(); }}, // a build without its configuration does not start
        {"AudioConfig", Jukebox::install},
        {"Controllers/DownloadController", [] { DownloadController::getInstance(); }},
        {"Controllers/JackpotControl", [] { JackpotControl::getInstance(); }},
        {"UI/Dialog", [] { SystemPopups::install(), LoadingMark::getInstance(); }},
        {"Systems/HeaderFooter/HeaderFooterControl", [] { HeaderFooterControl::getInstance(); }},
        {"Systems/FortuneChest", [] { FortuneChestController::getInstance(); }},
        {"Systems/Lobby/LobbyThemeControl", [] { LobbyThemeControl::getInstance(); }},
        {"Systems/Lobby/TimeBonusControl", [] { TimeBonusControl::getInstance(); }},
        {"Systems/Lobby/LobbyControl", [] { LobbyControl::getInstance(); }},
        {"Systems/Community", [] { FaceBookDialogs::install(), FaceBookControl::getInstance(); }},
        {"Systems/DeepLink", [] { GiftLinkDialogs::install(), DeepLinkControl::getInstance(); }},
    };
}
