/*
 * Draws the current week of a sign-in activity and collects today's reward, with one class serving
 * a list of activities. refresh() copies the activity's state out of DataCenter into `state_`, and
 * the cells, the button and the farewell are drawn from that copy. collect() asks
 * ActivityCollector, whose answer comes back through showPrize(), which refreshes before it
 * animates. Days count from 1 throughout.
 */
#include "src/Common/ClassRegistry.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Systems/Activity/ActivityBase/ActivityCollector.h"
#include "src/Systems/Activity/Generic/ActivityCard.h"
#include "src/Systems/SignIn/SignInDay.h"
#include "src/UI/UICommonButton.h"

#include <algorithm>

namespace {

/// The calendar of any sign-in, a week at a time, and the button that collects today's reward. It shows the
/// activity's state: `rewards` (a descriptor for each day), `day`, `signed_days` and `is_sign`.
class SignInDialog : public ActivityCard {
public:
    SignInDialog(const std::string& name, const Value& data)
        : ActivityCard(name, "activity_common/ui/sign_in", data), days_(root().need("days")),
          button_(UICommonButton::create(root().need("collect_node"), {"COLLECT", [this] { collect(); }}))
    {
        refresh();
    }

private:
    static constexpr int kWeek = 7, kColumns = 3;

    int dayCount() const { return static_cast<int>(state_["rewards"].length()); }
    int today() const
    {
        // With 7 rewards, day 9 becomes 7 and day 0 becomes 1. The inner max keeps the upper bound
        // at 1 when there are no rewards, since std::clamp needs bounds in order.
        return static_cast<int>(std::clamp<int64_t>(state_["day"].integer(), 1, std::max(1, dayCount())));
    }

    // Today depends on `is_sign` alone, earlier days on `signed_days`. An unsigned day counts as
    // missed only if the player could have signed it: on day 10 with 3 register days, day 7 is
    // Missed (10 - 7 = 3) and day 6 is TooEarly.
    SignInDay::State stateOfDay(int day) const
    {
        using enum SignInDay::State;
        if (day == today()) return state_["is_sign"] == 1 ? Collected : Waiting;
        if (day > today()) return Ahead;
        if (state_["signed_days"].placeOf(day) > 0) return Collected;
        bool wasOpen = state_.has("signed_days") && day >= state_["first_day"].integer() &&
                       today() - day <= User::getInstance().getRegisterDays();
        return wasOpen ? Missed : TooEarly;
    }

    void refresh() override
    {
        Value state = DataCenter::get("user.activity_data." + std::to_string(activityID));
        // The first call always draws, even without data. Later ones keep what is shown when the
        // state has gone or is the same, so the cells are not rebuilt for nothing.
        if (state_.exists() && (!state.isTable() || state.sameAs(state_))) return;
        // A deep copy, so that `state_` stays what was drawn and the comparison above can notice a
        // change in the stored data.
        state_ = state.deepCopy();
        showWeek();
        // Without a state there is nothing to collect, so the button stays hidden.
        bool isWaiting = !state_.empty() && state_["is_sign"] != 1;
        button_.setVisible(isWaiting);
        auto& farewell = root().need<Label>("farewell");
        farewell.setVisible(!isWaiting && dayCount() > 0);
        farewell.setText(today() < dayCount() ? "Come back tomorrow\nfor your next gift!"
                                              : "That was the last gift.\nThanks for dropping in!");
    }

    /// The week's last day has a line of its own. Lines that are not full stand in the middle.
    void showWeek()
    {
        constexpr float kAcross = SignInDay::kSize.width + 10, kDown = SignInDay::kSize.height + 12;
        days_.removeAllChildren();
        int first = (today() - 1) / kWeek * kWeek + 1, last = std::min(first + kWeek - 1, dayCount());
        int plainDays = last - first, lastLine = (plainDays + kColumns - 1) / kColumns;
        for (int day = first; day <= last; ++day) {
            bool isWide = day == last;
            int line = isWide ? lastLine : (day - first) / kColumns;
            int inLine = std::min(kColumns, plainDays - line * kColumns);
            // Counted in half steps, so that a line with an even number of cells can be centred
            // too: three cells get -2, 0 and 2, two cells get -1 and 1. Across, that is -202, 0
            // and 202, or -101 and 101. With lastLine 2 the lines stand at 212, 0 and -212.
            int halfSteps = isWide ? 0 : 2 * ((day - first) % kColumns) - (inLine - 1);
            days_.add(std::make_shared<SignInDay>(day, state_["rewards"][day], stateOfDay(day), isWide))
                .setPosition(kAcross * static_cast<float>(halfSteps) / 2,
                             kDown * static_cast<float>(lastLine - 2 * line) / 2);
        }
    }

    void collect()
    {
        button_.setEnabled(false);
        // The answer may come after the dialog has gone; the handle then tests false and nothing
        // is touched.
        auto answered = [self = Handle<SignInDialog>(*this)](const Prize& prize) {
            if (self) self->showPrize(prize);
        };
        // A failure takes the same way with an empty prize, so that the button is enabled again in
        // either case.
        ActivityCollector::getInstance().collect({{"id", activityID}},
                                                 {answered, [answered] { answered({}); }});
    }

    void showPrize(const Prize& prize)
    {
        button_.setEnabled(true);
        refresh();
        // Looked up after refresh(), which may have replaced the cells; a pointer taken earlier
        // could dangle. When today has no cell, the rewards fly from the calendar as a whole.
        auto* day = dynamic_cast<SignInDay*>(days_.find("day_" + std::to_string(today())));
        if (prize.isRefused()) return;
        if (day) day->playStamp();
        prize.flyFrom(day ? *day : days_, [this] {
            // As a page of the events center it stays open after the flight.
            if (!isFromActivityCenter()) close();
        });
    }

    Node& days_;
    Button& button_;
    Value state_; // as shown
};

/// The activities whose dialog and page of the events center this is. The server has their ids.
constexpr const char* kSignIns[] = {"balloon_day_sign",
                                    "beer_sign",
                                    "christmas_sign_2025",
                                    "circus_carnival_sign",
                                    "daily_gift_sign",
                                    "daily_voyage_sign",
                                    "easter_day_sign",
                                    "easter_day_sign_2026",
                                    "father_day_sign",
                                    "halloween_sign_2025",
                                    "halloween_sign_in",
                                    "independence_day_sign",
                                    "independence_day_sign_2026",
                                    "labor_day_sign2",
                                    "labor_sign_in",
                                    "mid_autumn_sign",
                                    "mother_day_sign",
                                    "new_year_signIn",
                                    "new_year_sign_2026",
                                    "shopping_sign",
                                    "sp_day_sign_2026",
                                    "spring_festival_sign_2026",
                                    "st_patricks_sign",
                                    "thanksgiving_daily_treats",
                                    "thanksgiving_sign_2025",
                                    "valentine_day_sign",
                                    "valentine_day_sign_2025",
                                    "xmas_sign_in"};

// Gives each name two entries, such as "beer_sign/ActivityDialog" and
// "beer_sign/ActivityCenterDialog", which create the same dialog. The lambda holds its own copy of
// the name, as it runs long after this loop.
const auto signInClasses = [] {
    std::vector<ClassRegistry::Entry> entries;
    for (std::string name : kSignIns)
        for (const char* role : {"/ActivityDialog", "/ActivityCenterDialog"})
            entries.emplace_back(name + role, [name](const Value& data, const Once<>& closed) {
                auto dialog = std::make_shared<SignInDialog>(name, data);
                dialog->onClosed([closed](const Value&) { closed(); });
                return dialog;
            });
    return entries;
}();

} // namespace
