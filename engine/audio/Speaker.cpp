/*
 * Feeds one mixer with sounds and drains it in one of two ways: the SDL device pulls from its own
 * thread, or in virtual time pass() pulls into a WAV file. play() makes sure of an output, then
 * hands the mixer a source, a function that fills stereo floats and returns the frames it gave.
 * Sources share ownership of what they read, so an effect may leave effects_ while it sounds.
 * After the first attempt only recover() opens the device.
 */
#include "engine/audio/Speaker.h"

#include "engine/audio/SoundFile.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Workers.h"

#include <SDL.h>
#include <sndfile.h>

#include <array>
#include <atomic>
#include <utility>

namespace {

constexpr float kLoudest = 32767;

Mixer::Source sourceOf(std::shared_ptr<SoundFile> file)
{
    return [file](float* samples, size_t frames) { return file->read(samples, frames); };
}

/// To find a place in a long piece takes longer than a frame. It is silent until then.
Mixer::Source sourceFrom(std::shared_ptr<SoundFile> file, double seconds)
{
    // The worker and the source share the flag, as either may outlive the other. The source leaves
    // the file alone until it is set, so seek() and read() do not overlap.
    auto isThere = std::make_shared<std::atomic<bool>>(false);
    auto seek = [file, seconds, isThere] {
        file->seek(seconds);
        *isThere = true;
    };
    Workers::shared().run(seek, [] {});
    return [source = sourceOf(file), isThere](float* samples, size_t frames) {
        if (*isThere) return source(samples, frames);
        std::fill_n(samples, 2 * frames, 0.f);
        return frames;
    };
}

} // namespace

Speaker::~Speaker()
{
    // The callback uses mixer_, so the device must be closed before the members are destroyed.
    if (device_) SDL_CloseAudioDevice(device_);
}

bool Speaker::open()
{
    if (Clock::isVirtual()) return recording_ != nullptr;
    // Only the first call goes on; later ones answer from device_, so a machine without sound is
    // not probed at every effect.
    if (std::exchange(tried_, true)) return device_ != 0;
    openDevice();
    if (!device_) logs::info(std::string("no sound device: ") + SDL_GetError());
    return device_ != 0;
}

/// A device that was lost comes back with the driver that it had: another would take the sound card from the
/// server that is about to start.
void Speaker::openDevice()
{
    SDL_SetHint(SDL_HINT_AUDIO_DEVICE_STREAM_NAME, "Music and effects");
    SDL_AudioSpec wanted{}, got;
    wanted.freq = SoundFile::kRate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 2048; // 46 ms; less leaves gaps on a busy machine
    wanted.userdata = &mixer_;
    // Runs on SDL's audio thread. A stereo float frame takes 8 bytes, so 16384 bytes are 2048
    // frames. The last 0 in the call that opens the device makes SDL convert rather than change
    // this format.
    wanted.callback = [](void* mixer, Uint8* samples, int bytes) {
        static_cast<Mixer*>(mixer)->mix(reinterpret_cast<float*>(samples),
                                        static_cast<size_t>(bytes) / (2 * sizeof(float)));
    };
    device_ = 0;
    if (SDL_AudioInit(driver_.empty() ? nullptr : driver_.c_str()) == 0) // closes the one that was open
        device_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, &got, 0);
    if (!device_) return;
    driver_ = SDL_GetCurrentAudioDriver();
    SDL_PauseAudioDevice(device_, 0);
}

bool Speaker::recover()
{
    constexpr double kPause = 2; // seconds between two tries
    // An empty driver_ means that no device has ever opened, so there is none to bring back.
    const bool isLost =
        !driver_.empty() && (!device_ || SDL_GetAudioDeviceStatus(device_) == SDL_AUDIO_STOPPED);
    if (!isLost || Clock::real() - lastTry_ < kPause) return false;
    // Kept also when the try fails: after one at 100 s, calls do nothing until 102 s.
    lastTry_ = Clock::real();
    mixer_.clear();
    openDevice();
    return device_ != 0;
}

void Speaker::play(int id, const std::string& path, const How& how)
{
    if (!open()) return;
    if (how.isStreamed) {
        auto file = std::make_shared<SoundFile>(path, how.loops);
        return mixer_.start(id, how.from > 0 ? sourceFrom(file, how.from) : sourceOf(file), how.volume,
                            how.from > 0);
    }
    Effect& effect = effects_[path];
    if (!effect) effect = decode(path);
    mixer_.start(id, play(effect, how), how.volume, how.from > 0);
}

Speaker::Effect Speaker::decode(const std::string& path)
{
    SoundFile file(path);
    std::vector<int16_t> samples;
    samples.reserve(static_cast<size_t>(2 * SoundFile::kRate * file.seconds()));
    std::array<float, 4096> part;
    while (size_t got = file.read(part.data(), part.size() / 2))
        for (size_t i = 0; i < 2 * got; ++i)
            samples.push_back(static_cast<int16_t>(std::clamp(part[i], -1.f, 1.f) * kLoudest));
    return std::make_shared<const std::vector<int16_t>>(std::move(samples));
}

Mixer::Source Speaker::play(Effect effect, const How& how)
{
    // In frames, capped at the length: a start past the end plays nothing, or begins at 0 when it
    // loops.
    size_t start = std::min(effect->size() / 2, static_cast<size_t>(how.from * SoundFile::kRate));
    return [effect, place = 2 * start, loops = how.loops](float* samples, size_t frames) mutable {
        size_t wanted = 2 * frames, got = 0;
        for (; got < wanted; ++got) {
            if (place == effect->size() && loops) place = 0;
            // Looping effects without samples stop here too; otherwise they would be read past
            // their end.
            if (place == effect->size()) break;
            samples[got] = static_cast<float>((*effect)[place++]) / kLoudest;
        }
        return got / 2;
    };
}

void Speaker::vibrate(double seconds)
{
    if (Clock::isVirtual()) return;
    if (!motor_ && SDL_InitSubSystem(SDL_INIT_HAPTIC) == 0 && SDL_NumHaptics() > 0)
        motor_ = std::shared_ptr<SDL_Haptic>(SDL_HapticOpen(0), SDL_HapticClose);
    auto* motor = static_cast<SDL_Haptic*>(motor_.get());
    if (motor && SDL_HapticRumbleInit(motor) == 0)
        SDL_HapticRumblePlay(motor, 1, static_cast<Uint32>(seconds * 1000));
}

void Speaker::preload(const std::string& path)
{
    // The lookup leaves an empty entry that waits for the result. forget() removes it, and the
    // finished decode then finds no place.
    if (Clock::isVirtual() || !open() || effects_[path]) return;
    auto effect = std::make_shared<Effect>();
    Workers::shared().run([path, effect] { *effect = decode(path); },
                          [this, path, effect] {
                              auto place = effects_.find(path); // not when it was forgotten since
                              if (place != effects_.end() && !place->second) place->second = *effect;
                          });
}

void Speaker::purge()
{
    // A playing source holds a second reference. An entry that still waits for preload() counts 0
    // and stays.
    std::erase_if(effects_, [](const auto& effect) { return effect.second.use_count() == 1; });
}

bool Speaker::record(const std::string& path)
{
    SF_INFO info{};
    info.samplerate = SoundFile::kRate;
    info.channels = 2;
    info.format = SF_FORMAT_WAV | SF_FORMAT_FLOAT;
    recording_.reset(sf_open(path.c_str(), SFM_WRITE, &info), [](SNDFILE* file) {
        if (file) sf_close(file);
    });
    mixer_.clear();
    due_ = 0;
    if (!recording_) return false;
    sf_command(recording_.get(), SFC_SET_UPDATE_HEADER_AUTO, nullptr, SF_TRUE); // it can be read at any time
    return true;
}

void Speaker::pass(double seconds)
{
    if (!recording_) return;
    // The fraction is carried over: with 0.6 left and 367.5 added, 368 frames are written and 0.1
    // stays, so many short steps do not shorten the recording.
    due_ += seconds * SoundFile::kRate;
    auto frames = static_cast<size_t>(due_);
    due_ -= static_cast<double>(frames);
    std::vector<float> samples(2 * frames);
    mixer_.mix(samples.data(), frames);
    sf_writef_float(recording_.get(), samples.data(), static_cast<sf_count_t>(frames));
}
