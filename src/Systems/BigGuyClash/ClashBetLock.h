#pragma once

class Node;

/// The header's sign that the bet is too low to win bananas. `state` is that of the header's background.
class ClashBetLock {
public:
    explicit ClashBetLock(Node& fold_node);
    void updateFoldBetLockNode(int state, bool withoutAnimation);
    void hide();

private:
    void playBetUnlockAnim(int state);

    Node &lock_, &lights_;
    bool isLocked_ = false;
};
