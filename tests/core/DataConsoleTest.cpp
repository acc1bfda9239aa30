/*
 * Drives the debug console that reads and watches DataCenter, first by direct calls and at last
 * through lines written into a pipe as if typed in a terminal. A test fills the store, sends a
 * command and compares the answer, which the dc helper gathers from the lines the console hands
 * back. The debug flag, the log sink and the singles are shared by the whole process, so the
 * fixture puts them back after each test.
 */
#include "src/Model/DataConsole.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Singles.h"
#include "src/Config/Config.h"
#include "src/Event/EventCenter.h"
#include "src/Model/DataCenter.h"
#include "tools/console/DebugConsole.h"

#include <gtest/gtest.h>

#include <unistd.h>

namespace {

class DataConsoleTest : public testing::Test {
protected:
    DataConsoleTest() { Config::appDebugMode = true; }
    ~DataConsoleTest() override
    {
        Config::appDebugMode = false;
        // The sinks refer to strings local to a test, which are gone by now, so the sink has to go
        // before the singles end.
        logs::setSink(nullptr);
        Singles::endAll();
    }

    static std::string dc(const std::vector<std::string>& args)
    {
        std::string text;
        // Newlines stand only between lines, so an expected answer has none at its end.
        DataConsole::getInstance().debugHandleConsoleCommand(
            args, [&](const std::string& line) { text += (text.empty() ? "" : "\n") + line; });
        return text;
    }
};

TEST_F(DataConsoleTest, showsWhatLiesInTheStore)
{
    // The keys are printed in sorted order, a before b although the JSON has b first, and the
    // credential is masked.
    DataCenter::updateUserData(json::parse(R"({"b":{"x":"y"},"a":[true],"credential":"secret"})").value);
    EXPECT_EQ(dc({"get", "user"}), R"(user (table) =
  {
    a =
      {
        [1] = true
      }
    b =
      {
        x = "y"
      }
    credential = "***"
  })");
    EXPECT_EQ(dc({"user", "b", "x"}), "user.b.x (string) =\n  \"y\"");
    EXPECT_EQ(dc({"keys", "user"}), "keys@user:\n  a : table\n  b : table\n  credential : string");
    EXPECT_EQ(dc({"keys", "user.credential"}), "user.credential = \"***\" (string)");
    EXPECT_EQ(dc({"get", "user.c"}), "路径不存在: user.c");
}

TEST_F(DataConsoleTest, largeTablesAreCut)
{
    Value wide = Value::table(), deep = Value::table();
    // More entries than the console prints of one table, so the listing has to close with a note.
    for (int i = 0; i < 60; ++i) wide.add(i);
    deep.set("again", deep);
    DataCenter::set("extra.wide", wide);
    DataCenter::set("extra.deep", deep);
    EXPECT_NE(dc({"get", "extra.wide"}).find("  ... (more keys omitted)"), std::string::npos);
    EXPECT_NE(dc({"get", "extra.deep"}).find("{... circular}"), std::string::npos);
    deep.set("again", nullptr); // a table that holds itself is never freed
}

TEST_F(DataConsoleTest, watchesFieldsChange)
{
    std::string logged;
    logs::setSink([&](logs::Level, std::string_view line) { logged += line; });
    DataCenter::set("user.coins", 5);
    EXPECT_EQ(dc({"watch", "add", "user.coins"}), "已添加监控: user.coins");
    EXPECT_EQ(dc({"watch", "add", "user.coins"}), "已在监控列表: user.coins");
    DataCenter::set("user.coins", 6);
    // The field is on the list but watching as a whole is still off, so the step from 5 to 6
    // leaves no line.
    EXPECT_EQ(logged, "");
    EXPECT_EQ(dc({"watch", "on"}), "DataCenter 字段监控已开启");
    EXPECT_EQ(dc({"watch", "list"}), "watch enabled: true\nwatchFields:\n  user.coins");
    DataCenter::mergeUser({{"coins", 7}, {"level", 2}});
    EXPECT_NE(logged.find("深拷贝数据更新 | 字段: user.coins | 旧值: 6 -> 新值: 7"), std::string::npos)
        << logged;
    // The level came with the same merge, but nobody watches it.
    EXPECT_EQ(logged.find("level"), std::string::npos);
    EXPECT_EQ(dc({"watch", "del", "user.coins"}), "已移除监控: user.coins");
}

TEST_F(DataConsoleTest, answersOnlyInDebugRuns)
{
    Config::appDebugMode = false;
    EXPECT_EQ(dc({"get", "user"}), "[DataCenter] 仅 Debug 模式可用");
}

TEST_F(DataConsoleTest, takesLinesFromTheTerminal)
{
    std::string said;
    logs::setSink([&](logs::Level, std::string_view line) { said.append(line) += "\n"; });
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    auto type = [&](std::string_view text) {
        EXPECT_EQ(write(ends[1], text.data(), text.size()), text.size());
    };
    DebugConsole console(ends[0]);
    DataCenter::set("extra.a", 1);
    // Nothing is typed yet while the writing end is open: poll has to return instead of waiting.
    console.poll();
    // Half a line stays with the console until its newline arrives, and the two blanks count as
    // one.
    type("dc get  extr");
    console.poll();
    EXPECT_EQ(said, "");
    type("a.a\nxy\n");
    console.poll();
    EXPECT_EQ(
        said,
        "extra.a (number) =\n  1\nthere is no command xy, only dc, sidebar and jtc_rank_op [season_num]\n");
    Value season;
    EventCenter::registerEvent("C_ACT_5007804.DEBUG_RANK_OPERATOR", "test",
                               [&](const Value& told) { season = told; });
    // An x is no season number, so no event goes out and season stays null.
    type("jtc_rank_op x\n");
    console.poll();
    EXPECT_FALSE(season);
    type("jtc_rank_op 12\n");
    console.poll();
    EXPECT_EQ(season["season_num"], 12);
    // From here on a read meets the end of the input, which poll must bear as well.
    close(ends[1]);
    console.poll();
    close(ends[0]);
}

} // namespace
