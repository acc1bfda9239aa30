/*
 * Runs the lobby's adverts and automatic popups as a player meets them. run() sets the programme,
 * initScene() enters a scene, and play() lets time pass, swipes, taps and checks what is on
 * screen. The carousel tests cover turning pages and the time limits of adverts, while the popup
 * tests cover order, repetition and who may hold the screen. Many steps depend on times relative
 * to now(), so changing one wait can move a check across a start or an end.
 */
#include "engine/scene/Stage.h"
#include "src/Config/Config.h"
#include "src/Ports/Lobby.h"
#include "src/Systems/Activity/ActivitiyEnterBase/HolidayDayEnterAdView.h"
#include "src/Systems/Activity/ActivityBase/BaseActController.h"
#include "src/Systems/Activity/ActivityConfig.h"
#include "tests/activity/Events.h"

namespace {

struct LobbyEvents : Events {
    static constexpr int kBeer = 5004803, kSki = 5005903, kSummer = 5004203;

    /// The pages that were shown since record(), each once.
    std::vector<int> pages()
    {
        std::vector<int> shown;
        // Drops a page only when it repeats the one before, so 2, 2, 3, 2 gives 2, 3, 2 and the
        // way back stays visible.
        for (const Value& change : heard[EVENTNAMES::HOLIDAY_DAY_ENTER::SHOW_ADV])
            if (int page = hub().idOf(change["index"]); shown.empty() || shown.back() != page)
                shown.push_back(page);
        return shown;
    }
};

TEST_F(LobbyEvents, theCarouselGoesBackAndForthAndFollowsSwipesAndTaps)
{
    record(EVENTNAMES::HOLIDAY_DAY_ENTER::SHOW_ADV);
    run({{kBeer}, {kSki}, {kSummer}});
    play({"until 2 shown adverts_1", "step 26"});
    EXPECT_EQ(pages(), (std::vector{1, 2, 3, 2, 1, 2}));

    // The carousel stands on page 2 here. Dragging left leads to page 3, the summer pass, and
    // dragging right afterwards leads back to page 2, the ski pass.
    play({"drag adverts_1.root.slider_btn -80 0", "step 0.5", "tap adverts_1.root.slider_btn",
          "until 1 popup summer_pass", "step 1", "back", "step 1"});
    play({"drag adverts_1.root.slider_btn 80 0", "step 0.5", "tap adverts_1.root.slider_btn",
          "until 1 popup ski_fun_pass"});
}

TEST_F(LobbyEvents, anAdvertComesAndGoesWithItsEvent)
{
    // Three seconds in, the advert is still two short of its start. It must then come by itself
    // and go again at its end, with no new reply from the server.
    run({{kBeer, {{"start", now() + 5}, {"end_time", now() + 10}}}});
    play({"step 3", "expect gone adverts_1", "until 4 shown adverts_1", "step 2", "expect shown adverts_1",
          "until 5 gone adverts_1"});
}

TEST_F(LobbyEvents, aCarouselInADialogHoldsAdvertsBackUntilTheirStart)
{
    auto advert = [](const char* name, double start, double end) {
        return Value{{"activityName", name}, {"start", start}, {"end_time", end}};
    };
    auto& view = Stage::shared().scene()->add(std::make_shared<HolidayDayEnterAdView>());
    Value late = advert("beer_pass", now() + 3, now() + 6), ended = advert("summer_pass", 1, now() - 1);
    // Of the three carousels only the third is there at once: its end is 0, and its start 99
    // seconds ahead does not hold it back.
    view.setDataList(Value::list(
        {Value::list({late}), Value::list({ended}), Value::list({advert("ski_fun_pass", now() + 99, 0)})}));
    EXPECT_FALSE(view.carousel(1) || view.carousel(2));
    EXPECT_TRUE(view.carousel(3));
    // Four seconds lie between the late advert's start at 3 and its end at 6. Another four pass
    // that end.
    play({"step 4"});
    ASSERT_TRUE(view.carousel(1));
    view.carousel(1)->forceChangeAdView(-1);
    // The view writes the page into the very table it was given, so it can be read from late.
    // Turning back from the only page stays on page 1.
    EXPECT_EQ(late["pageIndex"], 1);
    play({"step 4"});
    EXPECT_FALSE(view.carousel(1));
}

TEST_F(LobbyEvents, automaticPopupsComeInOrderKeepTheirPauseAndSurviveATapThatOpensNothing)
{
    // With this empty function the ski pass takes its turn, second by its login number, but opens
    // nothing. The queue must still move on to the beer pass.
    ActivityConfig::getInstance().find("ski_fun_pass")->touchFunc = [](auto&, auto&) {};
    run({{kBeer, {{"login", 3}}}, {kSki, {{"login", 2}}}, {kSummer, {{"login", 1}, {"popup", 1}}}});
    Ports::Lobby::initScene("LoginScene", false);
    play({"until 1 popup summer_pass", "step 1", "back", "until 2 popup beer_pass", "step 1", "back",
          "step 2", "expect popup none"});
    // Entering another scene right afterwards must not bring any of these popups back.
    Ports::Lobby::initScene("PlayScene", false);
    play({"step 2", "expect popup none"});
}

TEST_F(LobbyEvents, aPassNoticeHasTheScreenToItself)
{
    // Always has a notice to show and opens it as its main dialog. The beer pass carries no login
    // number below, so its popup comes from this notice.
    struct Pass : BaseActController {
        Pass() : BaseActController({.name = "beer_pass"}) {}
        bool checkShowNotifyDialog(const std::string&) const override { return true; }
        void showPassNotifyDialog(const Value&) override { openMainDialog({{"style", 1}}); }
    } pass;
    run({{kBeer}, {kSummer, {{"login", 1}}}});
    Ports::Lobby::initScene("LoginScene", false);
    play({"until 1 popup beer_pass", "step 1"});
    // The summer pass is due at login as well, but has to wait until the notice is closed.
    EXPECT_EQ(popups().getDialogCount(), 1);
    play({"back", "until 2 popup summer_pass"});
}

TEST_F(LobbyEvents, aHolidaysEntranceGreetsOnceADay)
{
    run({{5005601, {}, {{"runs", 1}}, 0}});
    Ports::Lobby::initScene("LoginScene", false);
    play({"until 1 popup boxing_enter", "step 1", "back", "step 1"});
    // A second login on the same day finds the greeting already given.
    Ports::Lobby::initScene("LoginScene", false);
    play({"step 2", "expect popup none"});
}

TEST_F(LobbyEvents, theGiftsAdvertCountsDownToTheEndInItsState)
{
    // The half hour is cut off in the text, and it also keeps the seconds spent waiting from
    // turning 5H into 4H.
    run({{40008, {}, {{"end_ts", now() + 2 * 86400 + 5.5 * 3600}}}});
    play({"until 2 shown adverts_1", "expect text countdown.time_label \"2D 5H\""});
}

TEST_F(LobbyEvents, theUpdateAdvertLeadsToTheUpdateButton)
{
    // One above the running version code is the smallest version that counts as an update.
    DataCenter::set("user.update." + Config::platform() + ".update_version", Config::versionCode() + 1);
    run({{30008}});
    play({"until 2 shown adverts_1", "step 0.5", "tap adverts_1.root.slider_btn",
          "until 1 popup UpdateAppDialog_popup", "step 1", "expect shown btn_update", "back",
          "until 2 popup none"});
}

} // namespace
