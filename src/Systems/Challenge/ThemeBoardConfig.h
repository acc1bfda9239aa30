#pragma once

#include "src/Systems/CommonUI/Theme_Board_BaseConfig.h"

/// The ladder's entry on a theme's bet board: the crowns that a lucky spin at the bet earns.
class ThemeBoardConfig : public Theme_Board_BaseConfig {
public:
    ThemeBoardConfig();

    std::string getActName() const override { return "More\nCrowns"; }
    std::string getActIcon() const override;
    double getProgress(double bet) const override;
    double getNum(double bet) const override;
    /// Opens the main dialog; while locked, raises the bet to the lowest that earns crowns.
    void onClickIcon(BaseSlotControl& theme_ctl, bool is_lock) const override;

    void applyMPExtraTokenUI(const Item& item) const override;
    void refreshMPExtraTokenUI(const Item& item, bool show_challenge_buff) const override;

private:
    bool hasBoostLine_; // a mission pass raised the crowns when the entry was made
};
