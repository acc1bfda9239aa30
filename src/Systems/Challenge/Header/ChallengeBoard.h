#pragma once

#include "src/Common/Once.h"
#include "src/Systems/Challenge/ChallengeModel.h"
#include "src/Systems/Challenge/Header/ChallengePrizeView.h"

/// The panel with the whole ladder, which drops down from the header. A tap beside it and the back key close
/// it.
class ChallengeBoard : public Node {
public:
    /// `opener` is hidden while the board is open.
    ChallengeBoard(ChallengeGuideMode mode, Node& opener);

    /// A board that is sliding goes on as it began.
    void showBoard(bool value);
    void updateBoardNode();

    /// Opens at the top and scrolls down in `time` seconds, deaf to touches. The callback runs once: at the
    /// end, at endShowcase(), or when the board has gone.
    void showBoardOnUnlock(const Once<>& callback, double time = 3);
    void endShowcase();
    void toggleEndlessTip();

protected:
    void onExit() override;

private:
    enum class State { Closed, Opening, Open, Closing };

    Node& build();
    void open();
    void slide(float y, State during, std::function<void()> arrived);
    void addCatcher();
    void removeEndlessTip();

    Node &opener_, &node_move;
    ListView& mission_sv;
    ChallengePrizeView prizeView;
    State state = State::Closed;
    Handle<Node> invisibleBtn, endlessTip;
    float tipOffset_ = 0; // of the list, when the tip opened
    Once<> showcaseEnded_;
};
