#pragma once

#include "engine/core/Singles.h"
#include "src/Common/Once.h"
#include "src/Network/Controller.h"

#include <string>
#include <vector>

/// At the entrance of a slot theme, reminds the player of one event whose switch he has left off. It raises
/// his bets, so no other event's reminder follows within the interval.
class EActivityRemindManager : public Controller, public Single<EActivityRemindManager> {
public:
    /// What such an event's controller also derives from.
    class Event {
    public:
        /// The dialog calls noteShown() when it opens, or it returns at every entrance.
        virtual void openRemindDialog(const Value& data, Once<Value> callback) = 0;

    protected:
        ~Event() = default;
    };

    struct Config {
        int activityType = 0;
        std::string activityName;
        /// The account's keys: when the reminder was last shown, in milliseconds, and the switch, 0 for off.
        std::string remindTsKey, switchCacheTag;
        bool needsPackage = false; // its controller answers only while its package is on the device
    };

    EActivityRemindManager();

    /// It comes after all others. False for one without id or name, and for an id that is listed already.
    bool registerActivity(Config config);
    /// The first has the highest priority.
    const std::vector<Config>& getActivityConfigs() const { return activityConfigs; }
    void setRemindInterval(double seconds) { remindIntervalSeconds = seconds; }

    bool shouldShowRemind(const Config& config) const;
    /// Null when the event has no controller that can remind.
    static Event* getController(const Config& config);
    /// True when a dialog was asked for, which calls back when it has closed. Otherwise calls back at once.
    bool checkAndShowRemind(const Once<>& callback) const;
    /// Starts the event's interval anew.
    void noteShown(int activityType) const;

private:
    bool hasRemindedLately() const;

    std::vector<Config> activityConfigs;
    double remindIntervalSeconds = 24 * 3600;
};
