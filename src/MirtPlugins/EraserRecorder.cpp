/*
 * Records the points that a finger rubs on an Eraser, and replays such a log as a chain of delays
 * and erase() calls. The card's onRubbed hook collects points, and update() moves them to the log
 * with the time waited. A replay calls erase() directly, which does not go through the hook, so it
 * neither records nor stops itself.
 */
#include "src/MirtPlugins/EraserRecorder.h"

#include "engine/core/Json.h"
#include "engine/io/Files.h"

namespace {

constexpr int kReplay = -7503; // tag of its action

} // namespace

EraserRecorder& EraserRecorder::of(Eraser& card)
{
    // A card has one recorder; a second one would take over the hook and leave the first without
    // points.
    if (auto* recorder = card.component<EraserRecorder>()) return *recorder;
    auto& recorder = card.attach(std::make_shared<EraserRecorder>());
    card.onRubbed = [&recorder](Vec2 point) { // both live and die with the card
        recorder.stopPlayRecord();
        if (recorder.status_ == RecordEraserType::START) recorder.rubbed_.push_back(point);
    };
    return recorder;
}

Eraser& EraserRecorder::card() const
{
    return static_cast<Eraser&>(node());
}

void EraserRecorder::startRecord()
{
    status_ = RecordEraserType::START;
    setUpdating(true);
}

void EraserRecorder::pauseRecord()
{
    status_ = RecordEraserType::PAUSE;
    setUpdating(false);
    card().pauseErasing();
}

void EraserRecorder::resumeRecord()
{
    startRecord();
    card().resumeErasing();
}

void EraserRecorder::stopRecord()
{
    stopAll();
    status_ = RecordEraserType::STOP;
    card().stopErasing();
    Files::writePath(Files::inHome("eraser/eraser_log.json"), json::write(log_));
}

void EraserRecorder::stopAll()
{
    // A recorder that was never started keeps DEFAULT, for instance when the card is reset.
    if (status_ != RecordEraserType::DEFAULT) status_ = RecordEraserType::STOP;
    setUpdating(false);
    stopPlayRecord();
}

void EraserRecorder::insertEraserLog(Vec2 pixelPos, double time)
{
    log_.add({{"pixelPos", {{"x", pixelPos.x}, {"y", pixelPos.y}}}, {"time", time}});
}

void EraserRecorder::update(double seconds)
{
    // Time runs only once the log has an entry, so the first point of an empty log gets a wait of
    // 0.
    if (!log_.empty()) wait_ += seconds;
    if (rubbed_.empty()) return;
    for (Vec2 point : rubbed_) insertEraserLog(point, wait_);
    rubbed_.clear();
    wait_ = 0;
}

void EraserRecorder::playRecordMraser(const Value& log, std::function<void()> callback)
{
    if (!log.exists()) return;
    stopPlayRecord();
    // An empty log counts as a replay that is over at once, while a missing one above does not
    // call back.
    if (log.empty()) return callback ? callback() : void();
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
