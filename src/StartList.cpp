/*
 * Builds the list of modules that starts the application: a fixed core first, then the modules
 * that the features have entered in AnyFeature, so that a feature finds the core ones, such as the
 * configuration and the user, already ahead of it.
 */
#include "src/StartList.h"

#include "src/Common/Feature.h"
#include "src/Common/ScreenControl.h"
#include "src/Common/ScriptErrorMsg.h"
#include "src/Config/Config.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/User.h"

std::vector<Entrance::Module> startList()
{
    std::vector<Entrance::Module> modules = {
        {"ScriptErrorMsg", ScriptErrorMsg::install},
        {"ScreenControl", ScreenControl::getInstance},
        {"config", Config::version}, // a build without its configuration does not start
        {"AudioConfig", Jukebox::install},
        {"User", User::getInstance},
        {"DownloadController", DownloadController::getInstance},
    };
    for (Entrance::Module& feature : AnyFeature::modules()) modules.push_back(std::move(feature));
    return modules;
}
