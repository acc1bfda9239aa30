#include "src/MirtPlugins/EraserRecorder.h"

#include "engine/core/Json.h"
#include "engine/io/Files.h"

namespace {

constexpr int kReplay = -7503; // tag of its action

} // namespace

EraserRecorder& EraserRecorder::of(Eraser& card)
{
    if (auto* recorder = card.component<EraserRecorder>()) return *recorder;
    auto& recorder = card.attach(std::make_shared<EraserRecorder>());
    card.onRubbed = [&recorder](Vec2 point) { // both live and die with the card
        recorder.stopPlayRecord();
        if (recorder.records_) recorder.rubbed_.push_back(point);
    };
    return recorder;
}

Eraser& EraserRecorder::card() const
{
    return static_cast<Eraser&>(node());
}

void EraserRecorder::startRecord()
{
    records_ = true;
    setUpdating(true);
}

void EraserRecorder::resumeRecord()
{
    startRecord();
    card().resumeErasing();
}

void EraserRecorder::stopRecord()
{
    stopAll();
    card().stopErasing();
    Files::writePath(Files::inHome("eraser/eraser_log.json"), json::write(log_));
}

void EraserRecorder::stopAll()
{
    records_ = false;
    setUpdating(false);
    stopPlayRecord();
}

void EraserRecorder::update(double seconds)
{
    if (!log_.empty()) wait_ += seconds;
    if (rubbed_.empty()) return;
    for (Vec2 point : rubbed_) log_.add({{"pixelPos", {{"x", point.x}, {"y", point.y}}}, {"time", wait_}});
    rubbed_.clear();
    wait_ = 0;
}

void EraserRecorder::playRecordMraser(const Value& log, std::function<void()> callback)
{
    stopPlayRecord();
    std::vector<Action> steps;
    for (const Value& entry : log.list()) {
        Vec2 point{entry["pixelPos"]["x"].number(), entry["pixelPos"]["y"].number()};
        steps.push_back(delay(entry["time"].number()));
        steps.push_back(call([this, point] { card().erase(point); }));
    }
    steps.push_back(call(std::move(callback)));
    card().run(sequenceOf(std::move(steps)), kReplay);
}

void EraserRecorder::stopPlayRecord()
{
    card().stop(kReplay);
}
