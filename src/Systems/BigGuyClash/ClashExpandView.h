#pragma once

class BigGuyClashPlayerInfoNode;
class ClashRound;
class Node;

/// Draws the header's expanded view: both sides' way to the jars, and the seesaw that the leader holds down.
class ClashExpandView {
public:
    explicit ClashExpandView(Node& expand_node);
    void redraw();

private:
    void updateExpandMainNode();
    void updateExpandSeesawNode();
    void updateExpandRankNode();
    bool hasBegun() const;

    const ClashRound& clash_;
    Node& view_;
    BigGuyClashPlayerInfoNode& info_;
};
