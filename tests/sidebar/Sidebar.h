/*
 * Provides the lobby fixture and the icon class that the sidebar tests share. The rows are
 * registered once for the whole program, so the static set of shown numbers decides which icons
 * exist, and a change takes effect when the update event is pushed. Icons note their actions and
 * taps for the tests to read.
 */
#pragma once

#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "tests/activity/Events.h"

/// An icon that plays for as long as a test wants.
struct TestIcon : BaseTipItem {
    TestIcon() : BaseTipItem("sidebar/ui/sidebar_item")
    {
        registerRedPoint({.func = [this] { return red; }, .relate_node = &root()});
    }
    void onSidebarAction(Once<> callback) override
    {
        // The mark is used up here, so one call of queue records one action. An icon without it
        // reports back at once and leaves no trace in played.
        if (!std::exchange(isPrepared, false)) return callback();
        played += getKey() + " ";
        // Comes after the entry in played, so a failing icon is still listed as started.
        if (fails) throw std::runtime_error("a broken icon");
        run(sequence(delay(1), call([callback] { callback(); })));
    }
    void stopSidebarAction() override { stopAll(); }
    void onSidebarShowed() override
    {
        if (fails) throw std::runtime_error("a broken icon");
    }
    void on_enter_btn_clicked() override { ++taps; }

    static inline std::string played;
    bool isPrepared = false, fails = false;
    int red = 0, taps = 0;
};

/// The lobby with test icons "t1", "t2" ... at the top of the sidebar.
struct Sidebar : Events {
    static inline std::set<int> shown;
    static SidebarEntries::Rows rows()
    {
        SidebarEntries::Rows all;
        for (int i = 1; i <= 25; ++i)
            all.push_back({"t" + std::to_string(i), [i](const auto&) { return shown.contains(i); },
                           [](const auto&) { return std::make_shared<TestIcon>(); },
                           NewlyOpened{"flag" + std::to_string(i)}});
        return all;
    }
    static inline const SidebarEntries line{SidebarGroup::feature_storage_center_lobby, -1, rows};

    Sidebar() { TestIcon::played.clear(); }
    // The set is static and would otherwise carry its icons into the next test.
    ~Sidebar() override { shown.clear(); }

    static ActivitySidebarController& sidebar() { return ActivitySidebarController::getInstance(); }
    static ActivitySidebarNode& view() { return *sidebar().getSideBarNode(); }
    static std::string state() { return SidebarStates::nameOf(view().states().state()); }
    static TestIcon& icon(int i)
    {
        // The icon must be shown, since the lookup result is dereferenced.
        return dynamic_cast<TestIcon&>(*sidebar().getSideBarItemNode("t" + std::to_string(i)));
    }
    static void showIcons(int count)
    {
        // Only adds numbers. To take an icon away, a test erases its number from shown and calls
        // showIcons(0).
        for (int i = 1; i <= count; ++i) shown.insert(i);
        EventCenter::pushEvent(EVENTNAMES::SIDEBAR::UPDATE_LOBBY_ICON);
    }
    static void queue(SidebarAction type, int i)
    {
        // Marked before the request is added, so that the action finds the mark whenever it
        // starts.
        icon(i).isPrepared = true;
        sidebar().addSidebarAction(type, icon(i).getKey());
    }
    void enterTheme() { play({"visit 12002", "until 20 rest", "step 1"}); }
};
