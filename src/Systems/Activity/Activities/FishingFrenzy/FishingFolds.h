#pragma once

class Button;
class FishingFrenzyController;
class Node;

/// The two buttons that fold header and footer away, for a better view of the sea.
class FishingFolds {
public:
    FishingFolds(FishingFrenzyController& game, Node& top, Node& footer);

private:
    void toggle(const char* part);
    void foldHeader();
    void foldFooter(double seconds);

    FishingFrenzyController& game_;
    Node &top_, &footer_;
    Button& headerButton_;
};
