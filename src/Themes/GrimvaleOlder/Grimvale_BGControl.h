#pragma once

#include "src/SlotGameTheme/OlderBase/BonusNewControl.h"

namespace grimvale {

class Grimvale_MainControl;

/// The bonus game of Grimvale on the older base: hands the server's decision to the wheel, and pays what it
/// brought.
class Grimvale_BGControl : public ThemeBonusGame {
public:
    /// `data` is the bonus record.
    Grimvale_BGControl(Grimvale_MainControl& theme, const Value& data, Once<> callback);

    void enterBonusGame(bool tryResume) override;
    void recoverTriggerBoard() override;
    /// `exit` is played before the game goes on, and calls back at its end.
    void finishBonusGame(bool noRollUp, const std::function<void(const Once<>&)>& exit);
    /// Keeps something with the record, for a player who comes back.
    void addData(const char* key, const Value& value);

private:
    void saveBonus() const;
    void end(const std::function<void(const Once<>&)>& exit);

    Grimvale_MainControl& theme_;
    Value data_;
    Once<> callback_;
};

} // namespace grimvale
