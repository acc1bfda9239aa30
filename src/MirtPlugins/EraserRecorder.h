#pragma once

#include "src/MirtPlugins/Eraser.h"

/// Writes down how a card is scratched, and scratches one by itself:
///
///     EraserRecorder::of(card).playRecordMraser(json::read(log), [this] { open(); });
///
/// A log is a list of {pixelPos: {x, y}, time: seconds before this point}.
class EraserRecorder : public Component {
public:
    static EraserRecorder& of(Eraser& card);

    void startRecord();
    /// Stops the card too, and writes the log to "eraser/eraser_log.json" in the device's folder.
    void stopRecord();
    void resumeRecord();
    Value getRecordEraserLog() const { return log_; }
    void clearRecordMarser() { log_ = Value::table(); }

    /// A finger on the card ends it.
    void playRecordMraser(const Value& log, std::function<void()> callback = {});
    void stopPlayRecord();
    /// Neither records nor scratches any more.
    void stopAll();

    void update(double seconds) override;

private:
    Eraser& card() const;

    bool records_ = false;
    Value log_ = Value::table();
    std::vector<Vec2> rubbed_; // in this frame
    double wait_ = 0;          // since the last point
};
