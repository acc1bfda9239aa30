#pragma once

class Node;

/// The jar in the middle of the folded header: the highest one reached, taking turns with the next.
class ClashFoldJars {
public:
    explicit ClashFoldJars(Node& fold_node) : fold_(fold_node) {}
    void updateFoldJarNode();

private:
    void showUnlockHint(int jar);
    void startCarousel(int reached);

    Node& fold_;
    int announced_ = 0; // the jar whose unlocking has been played
};
