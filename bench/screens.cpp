// Measures the longest frame as screens open, and the memory that stays.

#include "app/Client.h"
#include "bench/Lobby.h"
#include "bench/Measure.h"
#include "engine/draw/BackgroundDecoding.h"
#include "engine/io/Files.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ListView.h"
#include "platform/Native.h"
#include "server/Calendar.h"
#include "src/Model/DataCenter.h"
#include "src/Network/SystemController.h"
#include "src/Systems/Activity/ActivityCenter/ActivityCenterController.h"
#include "src/Systems/Activity/ActivityConfig.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarNode.h"

#include <stdexcept>

namespace {

// Plays scripted scenarios up to the lobby, opens events, popups and other screens there, and
// reports the slowest frame of each group along with some memory figures. Nearly all timings of an
// opening go through longestFrame, which runs the opening call inside its first timed frame and
// then keeps stepping the client. Each measurement builds a scenario of its own and must reach the
// lobby and close its dialogs before it times anything. A window exists only after a picture has
// been saved, and without one no drawing is timed.
std::vector<std::string> calendarEvents()
{
    std::vector<std::string> names;
    for (const Value& event : Calendar::rows().list()) {
        std::string id = event["id"].toText();
        // Rows with a switch are left out, and an id that comes again is kept once, at its first
        // place: 7, 9, 7 gives 7, 9.
        if (!event["switch"] && !std::ranges::count(names, id)) names.push_back(id);
    }
    return names;
}

// Times of a single frame, except for the last field, which describes the whole run that the frame
// was picked from.
struct Frame {
    int number = 0;               // from 1
    double game = 0, drawing = 0; // seconds
    int whole = 0;                // the frame from which on no picture was missing

    double seconds() const { return game + drawing; }
};

/// The longest of the frames that begin with opening a screen: the call, the game's work and the drawing
/// commands. Tells also when the screen was whole.
Frame longestFrame(Scenario& scenario, int frames, const std::function<void()>& open)
{
    Window* window = scenario.client().window();
    Frame longest;
    int whole = 1;
    for (int i = 1; i <= frames; ++i) {
        // Done before the clock starts, so that painting left from the frame before isn't charged
        // to this one.
        if (window) finishPainting();
        double start = threadSeconds();
        // The opening call is part of frame 1 and counts as game time, so a slow constructor shows
        // up there even if the frame itself is short.
        if (i == 1) open();
        scenario.client().frame(1 / 60.0);
        double drawn = threadSeconds();
        if (window) window->present();
        Frame frame{i, drawn - start, threadSeconds() - drawn};
        if (frame.seconds() > longest.seconds()) longest = frame;
        // Moves on as long as something is missing: if pictures lack after frames 1 and 2 but not
        // later, the result is 3. A result of frames + 1 means that they were still missing at the
        // end.
        if (!BackgroundDecoding::isWhole()) whole = i + 1;
    }
    longest.whole = whole;
    return longest;
}

/// What lies below has been on show for a while before something opens.
void showForAWhile(Scenario& scenario)
{
    longestFrame(scenario, 30, [] {});
}

/// The lobby of a player for whom all these events run, with a window.
void enterLobby(Scenario& scenario, const std::vector<std::string>& events)
{
    scenario.playLine("level 100");
    for (const std::string& name : events) scenario.playLine("event " + name);
    for (const char* step : {"start", "until 10 shown play_btn"}) scenario.playLine(step);
    scenario.client().savePicture(Files::temporaryFolder("bench_lobby") + "/title.png"); // opens the window
    showForAWhile(scenario);
    // The tap is made through longestFrame only to run 60 frames after it; the result is dropped.
    longestFrame(scenario, 60, [&] { scenario.playLine("tap play_btn"); }); // as in play, the lobby fades in
    scenario.playLine("until 5 shown theme_12002");
    closeDialogs(scenario);
}

double longestFrameAfterClick(Scenario& scenario, const std::string& button)
{
    // The button is looked up by name inside the first timed frame, so the search counts too. A
    // widget of another type makes the cast throw.
    return longestFrame(scenario, 30, [&] { dynamic_cast<Button&>(scenario.need(button)).click(); })
        .seconds();
}

/// Finds what opens slowest, and names all that needs a long frame.
class Slowest {
public:
    void note(const std::string& name, const Frame& frame)
    {
        // The limit only decides what is listed. A frame of 20 ms isn't printed here, yet it can
        // still become the slowest in the report.
        if (frame.seconds() > kSmooth)
            printf("  %s: %.0f ms in frame %d, %.0f of them for drawing\n", name.c_str(),
                   frame.seconds() * 1e3, frame.number, frame.drawing * 1e3);
        // Kept apart from the slowest frame, since the screen that waits longest for its pictures
        // may be another one.
        latest_ = std::max(latest_, frame.whole);
        if (frame.seconds() > seconds_) seconds_ = frame.seconds(), name_ = name;
    }
    void report(const std::string& what) const
    {
        row((what + ": " + name_).c_str(), seconds_ * 1e3, "ms");
        row("and all pictures are there within", latest_, "frames");
    }

private:
    static constexpr double kSmooth = 0.025;

    double seconds_ = 0;
    int latest_ = 0;
    std::string name_;
};

/// Opens each event once, and comes back to the lobby.
void measureEvents(const std::vector<std::string>& names)
{
    Scenario scenario(Files::temporaryFolder("bench_boards"));
    enterLobby(scenario, names);
    // Taken once the lobby stands, so the difference to the last row is what opening the events
    // has left behind.
    double before = Native::getMemoryInUse();
    Slowest slowest;
    for (const std::string& name : names) {
        // An event that can't be opened is named with its error and left out of the figures, and
        // the others still get their turn.
        try {
            showForAWhile(scenario);
            slowest.note(name, longestFrame(scenario, 90, [&] { scenario.playLine("open " + name); }));
            closeDialogs(scenario);
        } catch (const std::exception& error) {
            printf("  %s: %s\n", name.c_str(), error.what());
        }
    }
    slowest.report("longest frame as an event opens");
    row("memory in use before", before / 1e6, "MB");
    row("and back in the lobby", Native::getMemoryInUse() / 1e6, "MB");
}

/// All of them when no key is given.
void measurePopups(std::vector<std::string> keys)
{
    Scenario scenario(Files::temporaryFolder("bench_popups"));
    enterLobby(scenario, calendarEvents());
    auto& popups = PopupController::getInstance();
    popups.setPopupState(false); // the events' greetings wait
    Slowest slowest;
    // Asked for only now, after the scenario has been set up. The parameter is a copy, so filling
    // it doesn't touch the caller's list.
    if (keys.empty()) keys = popups.keys();
    for (const std::string& key : keys) {
        showForAWhile(scenario);
        slowest.note(key, longestFrame(scenario, 20, [&] { popups.popupDialogDirectly(key); }));
        for (const auto& dialog : popups.openDialogs()) dialog->hide();
        // One step after hiding, before the next popup is prepared, so that the game can act on it
        // outside the timed frames.
        scenario.playLine("step 1");
    }
    slowest.report("longest frame as a popup opens");
}

/// What the sidebar adds to the drawing commands of a frame.
void measureSidebar(Scenario& scenario)
{
    Window* window = scenario.client().window();
    // Only presenting is timed here, so without a window there is nothing to measure.
    if (!window) return;
    auto& sidebar = *ActivitySidebarController::getInstance().getSideBarNode();
    auto drawing = [&](bool isShown) {
        sidebar.setVisible(isShown);
        double shortest = 1e9;
        for (int i = 0; i < 30; ++i) {
            finishPainting();
            double start = threadSeconds();
            window->present();
            // The shortest of 30 counts, not the longest: the difference of two small times is
            // wanted, and a single disturbed frame would hide it.
            shortest = std::min(shortest, threadSeconds() - start);
        }
        return shortest;
    };
    // Must come before the call with true: that one runs last and so leaves the sidebar visible
    // for what follows.
    double without = drawing(false);
    std::string what =
        "drawing a sidebar of " + std::to_string(sidebar.column().geometry().heights.size()) + " icons";
    row(what.c_str(), (drawing(true) - without) * 1e3, "ms");
}

void measureEventsCenter(Scenario& scenario)
{
    constexpr size_t kTabs = 60;
    auto& center = ActivityCenterController::getInstance();
    // Many events are hidden without a state of their own, so more are started until there are enough tabs.
    for (const auto& entry : ActivityConfig::getInstance().activityConfig()) {
        // Low ids are passed over, and so are events that already have a page, since starting
        // those again would add no tab.
        if (entry.id() <= 10000 || center.findPage(entry.id()) > 0) continue;
        // Checked before each start, because an event may bring no tab: the number of events
        // started can well be above 60.
        if (center.entriesOf(1).size() >= kTabs) break;
        scenario.playLine("event " + std::to_string(entry.id()));
        scenario.playLine("step 7");
    }
    closeDialogs(scenario);
    scenario.client().savePicture(Files::temporaryFolder("bench_center") + "/lobby.png"); // opens the window
    measureSidebar(scenario);

    row("longest frame as a center of 60 tabs opens",
        longestFrameAfterClick(scenario, "events_node.events") * 1e3, "ms");
    double longest = 0;
    // These buttons belong to the center opened just above, so that click has to come first. Of
    // the four changes, only the slowest is reported.
    for (std::string item : {"page_2", "page_4", "page_1", "tab_2"})
        longest = std::max(longest, longestFrameAfterClick(scenario, item + ".toggle_btn"));
    row("longest frame as it changes page or tab", longest * 1e3, "ms");
}

void measureSixtyEvents()
{
    constexpr int kEvents = 60, kFrames = 60;
    Scenario scenario(Files::temporaryFolder("bench_events"));
    scenario.playLine("level 100");
    std::vector<int> ids;
    // Takes the first 60 in the order of the configuration, and only those with a showFunc. If
    // fewer qualify, the rows below still say 60.
    for (const auto& entry : ActivityConfig::getInstance().activityConfig())
        if (entry.id() > 10000 && entry.showFunc && ids.size() < kEvents) ids.push_back(entry.id());
    for (int id : ids) scenario.playLine("event " + std::to_string(id));
    // Plays from the start to the lobby through the given button, which differs between a first
    // and a later start.
    auto enter = [&scenario](const std::string& button) {
        for (const std::string& step :
             {std::string("start"), "until 10 shown " + button, std::string("step 1"), "tap " + button,
              std::string("until 5 shown theme_12002")})
            scenario.playLine(step);
    };
    enter("play_btn");
    scenario.stop();
    // Timed once only, since each run would need its own stop before it. The first entry above
    // isn't timed; it leaves behind what a later start finds.
    row("a later start to the lobby, 60 events", best(1, [&] { enter("later_btn"); }) * 1e3, "ms");

    closeDialogs(scenario);
    // A deep copy, so that the message doesn't share its values with the data center that the
    // command is handled against. The same message is then sent 20 times.
    Value keepalive = {{"activity_data", DataCenter::get("user.activity_data").deepCopy()}};
    row("a keepalive with their states",
        best(20, [&] { SystemController::getInstance().oncmd("keepalive", keepalive); }) * 1e3, "ms");
    // Times whole batches of 60 frames, as one frame at rest is short; the row divides again, so a
    // batch of 120 ms is shown as 2 ms.
    double time = best(5, [&scenario] {
        for (int i = 0; i < kFrames; ++i) scenario.client().frame(1 / 60.0);
    });
    row("a frame of that lobby at rest", time / kFrames * 1e3, "ms");
    measureEventsCenter(scenario);
}

void measureAchievements()
{
    Scenario scenario(Files::temporaryFolder("bench_achievements"));
    for (const char* step : {"level 100", R"(achievements {"guide": 5})", "start", "until 10 shown play_btn",
                             "tap play_btn", "until 5 shown theme_12002"})
        scenario.playLine(step);
    closeDialogs(scenario);
    scenario.client().savePicture(Files::temporaryFolder("bench_achievements_picture") +
                                  "/lobby.png"); // opens the window
    row("longest frame as the achievements open", longestFrameAfterClick(scenario, "achieve_node.btn") * 1e3,
        "ms");
    double longest = 0;
    // Tab 1 comes last, so that clicking it is a change even if the screen opens with it.
    for (std::string tab : {"2", "3", "4", "1"})
        longest = std::max(longest, longestFrameAfterClick(scenario, "footer_node.btn_page" + tab));
    row("longest frame as they change their tab", longest * 1e3, "ms");
}

/// Flings the album from its first set to its last and back, twice. Frames are timed without their drawing,
/// which still runs, since it is what decodes the thumbnails.
void measureAlbum()
{
    constexpr int kFrames = 240; // for one way: a new line about every fourth frame
    Scenario scenario(Files::temporaryFolder("bench_album"));
    for (const char* step : {"clock 1798000000", "level 100", R"(cards {"count": 500, "guides": true})",
                             "start", "until 10 shown play_btn", "tap play_btn", "until 5 shown theme_12002"})
        scenario.playLine(step);
    closeDialogs(scenario);
    for (const char* step : {"popup collection_main_popup", "step 2", "expect hidden mask_click"})
        scenario.playLine(step);
    scenario.client().savePicture(Files::temporaryFolder("bench_album_picture") +
                                  "/album.png"); // opens the window
    auto& list = dynamic_cast<ListView&>(scenario.need("node_set"));
    list.jumpTo(0);
    double longest = 0, least = 1e18, most = 0;
    std::vector<double> atEnds;
    for (float percent : {100.f, 0.f, 100.f, 0.f}) {
        // The scroll lasts as long as the loop below: 240 frames of 1/60 s are 4 s. With linear
        // easing each frame moves the list equally far, so no part of the way is favoured.
        list.scrollToPercent(percent, kFrames / 60.0, ease::linear);
        for (int i = 0; i < kFrames; ++i) {
            double start = threadSeconds();
            scenario.client().frame(1 / 60.0);
            longest = std::max(longest, threadSeconds() - start);
            // Runs after the time was taken, so it doesn't count. Drawing every fourth frame is
            // enough to meet each new line about once.
            if (Window* window = scenario.client().window(); window && i % 4 == 0) {
                window->present();
                finishPainting();
            }
            least = std::min(least, Native::getMemoryInUse());
            most = std::max(most, Native::getMemoryInUse());
        }
        atEnds.push_back(Native::getMemoryInUse());
    }
    // A row holds three sets, so 40 rows are given as 120 sets.
    std::string what = "longest frame scrolling through " + std::to_string(3 * list.rowCount()) + " sets";
    row(what.c_str(), longest * 1e3, "ms");
    row("memory meanwhile, from least to most", (most - least) / 1e6, "MB");
    // Entries 1 and 3 are both taken back at the first set, after one and two rounds. The first
    // round fills what is kept for later, so growth in the second is what would go on with more
    // scrolling.
    row("and its growth over the second round", (atEnds[3] - atEnds[1]) / 1e6, "MB");
}

} // namespace

/// bench_screens [events NAME... | popups [KEY...]]
/// It measures what players see when GLIBC_TUNABLES is set as in ./play.
int main(int count, char** names)
{
    // Buffers by line even when the output goes to a file or pipe, so each result appears as soon
    // as it is measured. This must precede the first print.
    setvbuf(stdout, nullptr, _IOLBF, 0);
    // Every scenario starts from the same game time, so the clock of the machine doesn't decide
    // which events run.
    Clock::useVirtual(1767225600);
    if (count > 1) {
        // Empty when only the mode is given: popups then measures all of them, while events has
        // nothing to open.
        std::vector<std::string> chosen(names + 2, names + count);
        std::string(names[1]) == "popups" ? measurePopups(chosen) : measureEvents(chosen);
        return 0;
    }
    measureEvents(calendarEvents());
    measurePopups({});
    measureSixtyEvents();
    measureAchievements();
    measureAlbum();
    return 0;
}
