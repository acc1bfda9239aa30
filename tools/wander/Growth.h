#pragma once

#include <map>
#include <string>
#include <vector>

class Scenario;

/// Watches what is kept from day to day: the player's record, the device's stores and the client's data.
class Growth {
public:
    /// Once a day.
    void measure(Scenario& scenario);
    /// What is left in memory while the client is off.
    void measureRest();
    /// Throws when something has kept growing all the time.
    void check() const;

private:
    struct Sizes {
        double slack = 0; // what it may grow by from one quarter of the time to the next
        std::vector<double> days;
    };
    void note(const std::string& name, double size, double slack);

    std::map<std::string, Sizes> sizes_;
};
