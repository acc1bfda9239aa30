#pragma once

#include "engine/core/Singles.h"
#include "src/Common/Chain.h"
#include "src/Network/Controller.h"

#include <set>

/// The events' popups that open by themselves in the lobby, one after the other: after a login, and on the
/// return from a theme.
class AutoPopups : public Controller, public Single<AutoPopups> {
public:
    AutoPopups();

    void reset() override;
    void actionOnEnterTheme(const Value&) override { chain_.cancel(); }

private:
    void start(bool isLogin);
    bool hasRoom(bool isLogin) const;
    void note(int id);
    void remindOfTokens(bool isLogin);
    void showNewProgramme(const Once<>& next);
    void addSignIns(std::vector<Chain::Step>& steps);
    void addActivities(std::vector<Chain::Step>& steps, bool isLogin);

    Chain chain_;
    std::set<int> greeted_;        // activities that have popped up in this round
    std::set<int> checkedSignIns_; // since the login; those that were locked are not in it
};
