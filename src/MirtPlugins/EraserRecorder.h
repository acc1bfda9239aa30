#pragma once

#include "src/MirtPlugins/Eraser.h"

/// Records how a card is scratched, and replays a recording:
///
///     EraserRecorder::of(card).playRecordMraser(json::read(log), [this] { open(); });
///
/// A log is a list of {pixelPos: {x, y}, time: seconds before this point}.
class EraserRecorder : public Component {
public:
    enum class RecordEraserType { DEFAULT, START, PAUSE, STOP };

    static EraserRecorder& of(Eraser& card);

    void startRecord();
    /// Stops the card too, and writes the log to "eraser/eraser_log.json" in the device's folder.
    void stopRecord();
    /// These pause and resume the card too. The time between them is not recorded.
    void pauseRecord();
    void resumeRecord();
    RecordEraserType getRecordStatus() const { return status_; }
    void insertEraserLog(Vec2 pixelPos, double time);
    Value getRecordEraserLog() const { return log_; }
    void clearRecordMarser() { log_ = Value::table(); }

    /// Replays a log. A touch on the card ends the replay.
    void playRecordMraser(const Value& log, std::function<void()> callback = {});
    void stopPlayRecord();
    /// Stops recording and replaying.
    void stopAll();

    void update(double seconds) override;

private:
    Eraser& card() const;

    RecordEraserType status_ = RecordEraserType::DEFAULT;
    Value log_ = Value::table();
    std::vector<Vec2> rubbed_; // in this frame
    double wait_ = 0;          // since the last point
};
