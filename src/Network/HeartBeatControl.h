#pragma once

/// Tells the server every few seconds that the player is still there. Its replies bring the server's clock,
/// the day and a login elsewhere.
class HeartBeatControl {
public:
    /// It beats from the first use on.
    static HeartBeatControl& getInstance();

    void reset() { startHeartBeat(); }
    void startHeartBeat();
    void stopHeartBeat();

private:
    friend class Singles;
    HeartBeatControl() { startHeartBeat(); }
    void beat();
};
