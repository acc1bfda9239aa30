/*
 * Reads typed text without waiting, cuts it into lines and runs each as a command. The first word
 * chooses between the data console, the sidebar's test hooks and the cake climb's ranking, and
 * answers go to the log. The game must call poll regularly, as nothing is read in between. It is
 * compiled only with VEXA_DEBUG.
 */
#include "tools/console/DebugConsole.h"

#ifdef VEXA_DEBUG

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "src/Event/EventCenter.h"
#include "src/Model/DataConsole.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityConfig.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/ActivitySidebar/SidebarTestHooks.h"

#include <poll.h>
#include <unistd.h>

namespace {

void runOnSidebar(const std::string& what)
{
    ActivitySidebarNode* view = ActivitySidebarController::getInstance().getSideBarNode();
    if (!view) return logs::info("there is no sidebar on the screen");
    if (what == "buttons") return SidebarTestHooks::addTestTouchList(*view);
    if (what == "pressure") return SidebarTestHooks::testPressure(*view);
    if (what == "stop") return SidebarTestHooks::stopPressureTest(*view);
    logs::info("sidebar buttons | pressure | stop");
}

/// The open ranking of the cake climb shows a past season, or without a number the present one again.
void showCakeRanking(const std::string& season)
{
    // Only digits pass, so -3 or 2a is refused before stoi sees it. An empty season is no number
    // either but is allowed: the event then goes out without season_num, which means leaving the
    // past season.
    bool isNumber = !season.empty() && season.find_first_not_of("0123456789") == std::string::npos;
    if (!season.empty() && !isNumber) return logs::error("jtc_rank_op: season_num must be a number");
    Value told = Value::table();
    if (isNumber) told.set("season_num", std::stoi(season));
    EventCenter::pushEvent(EVENTNAMES::C_ACT_5007804::DEBUG_RANK_OPERATOR, told);
    logs::info(isNumber ? "jtc_rank_op enter season_num=" + season : "jtc_rank_op exit operator");
}

void run(const std::string& line)
{
    std::vector<std::string> words = split(line, ' ');
    // Several spaces in a row leave empty words, which would shift the arguments.
    std::erase(words, "");
    if (words.empty()) return;
    // The last word is passed on. For a bare sidebar that is the command itself, which fits no
    // case and so prints the choices.
    if (words[0] == "sidebar") return runOnSidebar(words.back());
    if (words[0] == "jtc_rank_op") return showCakeRanking(words.size() > 1 ? words[1] : "");
    if (words[0] != "dc")
        return logs::info("there is no command " + words[0] +
                          ", only dc, sidebar and jtc_rank_op [season_num]");
    // The data console expects its command without the leading dc.
    words.erase(words.begin());
    DataConsole::getInstance().debugHandleConsoleCommand(words,
                                                         [](const std::string& text) { logs::info(text); });
}

} // namespace

void DebugConsole::poll()
{
    pollfd input{input_, POLLIN, 0};
    char piece[1024];
    // A timeout of 0 only asks whether input is there, so the read that follows does not wait.
    while (::poll(&input, 1, 0) > 0) {
        ssize_t count = read(input_, piece, sizeof piece);
        if (count <= 0) return;
        typed_.append(piece, static_cast<size_t>(count));
    }
    // A line is removed once it has been run. Text after the last newline stays in typed_ until a
    // later poll brings its end.
    for (size_t end; (end = typed_.find('\n')) != std::string::npos; typed_.erase(0, end + 1))
        errors::guard("console", [&] { run(trim(typed_.substr(0, end))); });
}

#endif
