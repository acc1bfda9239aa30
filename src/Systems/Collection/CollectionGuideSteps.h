#pragma once

#include <map>

/// The collection's guides: the album, the points of duplicates, wild cards, and the unlock of a line.
enum class GuideType { card, card_extra, card_wild, card_lock };

/// How far the player has come in each guide. A base of CollectionControl.
class CollectionGuideSteps {
public:
    /// The guide's `gtype` in commands, events and records.
    static const char* getGuideName(GuideType gtype);

    int getGuideStep(GuideType gtype) const;
    /// Also tells the server. Does nothing for `card_lock`, and for a step of 99 or more.
    void setGuideStep(GuideType gtype, int step);
    /// Never true for `card_lock`.
    bool isGuideFinished(GuideType gtype) const;
    /// Whether a guide is on the screen.
    void setGuideActive(bool isActive) { guideActive_ = isActive; }
    bool getGuideActive() const { return guideActive_; }

protected:
    void resetGuides();
    /// Notes for the events center whether the album's guide is finished; at a login only once a day.
    void updateGuideMarker(bool isLogin) const;

private:
    std::map<GuideType, int> steps_; // set since the login; they override the server's block
    bool guideActive_ = false;
};
