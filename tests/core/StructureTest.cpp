/*
 * Reads the source tree as plain text and checks rules of its structure that a compiler would not
 * enforce: which folder may include which, who may call certain functions, and whether names and
 * ports have somebody to answer them. Most tests go through forEachQuoted, which hands each match
 * in a folder to a check. Paths are relative, so the tests need the project's root as working
 * directory. The last test is different: it plays a scenario and looks at the ports of the running
 * game.
 */
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "src/Ports/Absent.h"
#include "src/Ports/Port.h"
#include "src/Ports/Services.h"
#include "tools/scenario/Scenario.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <set>

namespace {

/// The place of a folder of src/ in the order of ARCHITECTURE.md.
int levelOf(const std::string& path)
{
    // The index of a set is its level, and folders in one set may include each other. The last set
    // names files, which lie directly in src/.
    static const std::vector<std::set<std::string>> levels = {{"Event"},
                                                              {"Common", "Config", "Ports"},
                                                              {"Model", "Network"},
                                                              {"HControllers"},
                                                              {"UI", "MirtPlugins"},
                                                              {"Controllers"},
                                                              {"SlotGameTheme"},
                                                              {"Systems"},
                                                              {"Themes"},
                                                              {"StartList.h", "StartList.cpp"}};
    for (size_t level = 0; level < levels.size(); ++level)
        if (levels[level].contains(split(path, '/').front())) return static_cast<int>(level);
    // A new folder has to be given a level here; the 0 only lets the run go on after the failure.
    ADD_FAILURE() << path << " lies in no known folder";
    return 0;
}

/// Calls with each file of the folder and each text in it that lies between `before` and the next `end`.
void forEachQuoted(const std::string& folder, const std::string& before,
                   const std::function<void(const std::string& file, const std::string& text)>& visit,
                   char end = '"')
{
    std::vector<std::string> files = Files::listPath(folder);
    // Without files a check would pass without having looked at anything.
    EXPECT_FALSE(files.empty()) << folder;
    for (const std::string& file : files) {
        std::string code = *Files::readPath(folder + "/" + file);
        for (size_t at = code.find(before); at != code.npos; at = code.find(before, at)) {
            // Moves past the match, so the text begins right after it and the next search goes
            // forward. With #include "src/ as the start, an include of src/Ports/Port.h yields
            // Ports/Port.h. If the end is missing, the rest of the file is handed over.
            at += before.size();
            visit(file, code.substr(at, code.find(end, at) - at));
        }
    }
}

TEST(Structure, clientAndServerShareNothingButTheRules)
{
    // For each folder, the top folders whose headers it may include. Client and server both know
    // the rules but not each other.
    const std::map<std::string, std::set<std::string>> known = {
        {"engine", {"engine"}},
        {"platform", {"engine", "platform"}},
        {"rules", {"engine", "rules"}},
        {"src", {"engine", "platform", "rules", "src"}},
        {"server", {"engine", "platform", "rules", "server"}},
        {"tools", {"app", "engine", "platform", "rules", "server", "src", "tools"}},
    };
    for (const auto& [folder, others] : known)
        forEachQuoted(folder, "#include \"", [&](const std::string& file, const std::string& header) {
            EXPECT_TRUE(others.contains(split(header, '/').front()))
                << folder << "/" << file << " includes " << header;
        });
    for (const auto& [folder, others] : known)
        forEachQuoted(
            folder, "#include <",
            [](const std::string& file, const std::string& header) {
                // A header that can be found from the root is one of ours; in angle brackets it
                // would slip past the check above.
                EXPECT_FALSE(std::filesystem::exists(header))
                    << file << " includes " << header << " without quotes";
            },
            '>');
    forEachQuoted("tools", "#include \"app/", [](const std::string& file, const std::string& header) {
        // Of app/, the tools may include this one header.
        EXPECT_EQ(header, "Client.h") << "tools/" << file;
    });
}

TEST(Structure, bothSidesPlayByEachOfTheRules)
{
    for (const char* side : {"src", "server"}) {
        std::set<std::string> used;
        std::vector<std::string> open;
        auto use = [&](const std::string&, const std::string& header) {
            // Only a header seen for the first time is queued, so headers that include each other
            // do not keep the loop below running.
            if (used.insert(header).second) open.push_back(header);
        };
        forEachQuoted(side, "#include \"rules/", use);
        // Which rules each rule includes. Both sides of the map lack the "rules/" in front, so a
        // header found can be looked up as a file.
        std::map<std::string, std::vector<std::string>> includes;
        forEachQuoted("rules", "#include \"rules/", [&](const std::string& file, const std::string& header) {
            includes[file].push_back(header);
        });
        // Follows the includes from the headers that the side names itself, so a rule reached only
        // through another one counts as used.
        while (!open.empty()) {
            std::string file = open.back();
            open.pop_back();
            for (const std::string& header : includes[file]) use(file, header);
        }
        for (const std::string& file : Files::listPath("rules"))
            EXPECT_TRUE(used.contains(file) || !file.ends_with(".h"))
                << "nothing in " << side << " uses " << file;
    }
}

TEST(Structure, noIncludeRunsUpwards)
{
    forEachQuoted("src", "#include \"src/", [](const std::string& file, const std::string& header) {
        bool isExcused = header == "Model/DataCenter.h" || header.starts_with("Themes/Test/");
        // The same level or a lower one is allowed: UI may include Model, but Model may not
        // include UI. The two exceptions may be included from anywhere.
        EXPECT_TRUE(isExcused || levelOf(header) <= levelOf(file)) << file << " includes " << header;
    });
}

/// What comes by itself awaits its turn (OnScreen). Whoever looks for dialogs by himself needs a reason.
TEST(Structure, nobodyElseWaitsForDialogs)
{
    const std::map<std::string, std::string> reasons = {
        {"SlotGameTheme/Managers/BoardStop.cpp",
         "the reels roll on behind a queued popup, and stop after it"},
        {"Systems/Activity/Boards/GameBoard.cpp", "nets and coins never stand still, and go nowhere unseen"},
        {"Systems/Activity/MiniGame/BaseMiniGameSideBar.cpp",
         "guesses whether the reels have paid the tokens"},
        {"Systems/HeaderFooter/GameHeader.cpp", "coins fly to a counter above the dialog that pays them"},
        {"UI/Banner.cpp", "answers a tap in a dialog, and covers none of its buttons"},
    };
    std::set<std::string> asking;
    for (const std::string& file : Files::listPath("src")) {
        // The popups' own code is free to look at its dialogs.
        if (file.starts_with("UI/Popup/")) continue;
        std::string code = *Files::readPath("src/" + file);
        // Plain searches for ways to ask about open dialogs; the last one finds code that puts the
        // list into a variable first.
        for (const char* question : {"PopupController::getInstance().getDialogCount", "setPopupEndCallback(",
                                     "isPopupProcessing(", "openDialogs().empty()", "openDialogs().back()",
                                     "= PopupController::getInstance().openDialogs()"})
            if (code.find(question) != code.npos) asking.insert(file);
    }
    for (const std::string& file : asking) EXPECT_TRUE(reasons.contains(file)) << file;
    // The other direction: a file that no longer asks has to leave the table, so no reason
    // outlives its code.
    for (const auto& [file, reason] : reasons) EXPECT_TRUE(asking.contains(file)) << file;
}

/// What DataCenter::set stores of a block is reported at run time (Keeper::check).
TEST(Structure, onlyTheKeeperMergesIntoTheStore)
{
    // The first is only the beginning of a name, so it finds mergeUser and any other merge
    // function as well.
    for (const char* call : {"DataCenter::merge", "DataCenter::updateUserData"})
        forEachQuoted(
            "src", call,
            [call](const std::string& file, const std::string&) {
                EXPECT_TRUE(file == "Network/Keeper.cpp" || file == "Model/DataCenter.cpp")
                    << file << " calls " << call;
            },
            '(');
}

TEST(Structure, onlyAbsentModulesAreAskedByName)
{
    for (const char* call : {"ask", "askThen", "askService", "tell", "Services::value", "isTrue"})
        forEachQuoted("src", std::string(call) + "(\"",
                      [](const std::string& file, const std::string& question) {
                          // Questions to the game's own modules have the form owner.name; a text
                          // without a dot is not looked up.
                          if (question.find('.') == question.npos) return; // of an SDK
                          EXPECT_NO_THROW(Absent::answer(question)) << file << " asks " << question;
                      });
    // A name that has no answer throws instead of passing silently, so a misspelled one is
    // noticed.
    EXPECT_THROW(Services::tell("LobbyControl.initScene"), std::logic_error);
    EXPECT_TRUE(Services::isTrue("guideCtl.isFinished"));
    EXPECT_EQ(Services::value("SafeHeistControl.getOnceSettled").number(), 1);
}

TEST(Structure, everyPortHasAProviderUnlessItsFeatureIsAbsent)
{
    Scenario scenario(Files::temporaryFolder("ports"));
    scenario.playLine("start");
    // The providers belong to parts of the running game, so the ports are examined only once the
    // play button is shown.
    scenario.playLine("until 10 shown play_btn");
    ASSERT_FALSE(AnyPort::all().empty());
    for (const AnyPort* port : AnyPort::all())
        EXPECT_NE(port->isProvided(), Absent::isOwner(port->owner()))
            << "src/Ports/" << port->owner() << ".h:" << port->line()
            << " and the table in Absent.cpp disagree";
}

} // namespace
