/*
 * Plays one piece of music and many effects through Sound. The music's loudness has two separate
 * parts: the volume set on musicId_, and a share that applyMusicShare derives from the switch, the
 * living MusicSilence objects and the low flag. A started effect is entered in latest_ by file,
 * for stopping and for isSingle, and in tracks_ by id, for making room. The switches are read from
 * Store when needed, so sounds already playing follow a change only after refreshMute.
 */
#include "src/HControllers/AudioControl.h"

#include "engine/core/Clock.h"
#include "engine/io/Files.h"
#include "engine/io/Store.h"
#include "engine/scene/Stage.h"
#include "src/Common/ServerClock.h"
#include "src/Network/HttpRequest.h"

namespace {

constexpr double kPreloadInterval = 0.05; // seconds
constexpr double kLowMusic = 0.35;
// A count rather than a flag, because silences may overlap: with two alive, the end of one leaves
// 1 and the music stays silent.
int silences = 0;

} // namespace

MusicSilence::MusicSilence()
{
    ++silences;
    AudioControl::getInstance().applyMusicShare();
}

MusicSilence::~MusicSilence()
{
    --silences;
    AudioControl::getInstance().applyMusicShare();
}

bool AudioControl::isSoundMute()
{
    // Without a stored value the switch counts as on, since the default is 1.
    return Store::shared().integer("sound", 1) == 0;
}

bool AudioControl::isMusicMute()
{
    return Store::shared().integer("music", 1) == 0;
}

void AudioControl::refreshMute()
{
    // The share is set first, so that music which resumes below is already audible. Only a change
    // from off to on between two calls resumes it.
    applyMusicShare();
    // With the music off, a return from the background and a closed dialog leave the music paused.
    if (std::exchange(wasMusicMute_, isMusicMute()) && !isMusicMute()) Sound::shared().resume(musicId_);
    if (isSoundMute()) stopAllEffects();
}

double AudioControl::getMusicVolume()
{
    // A stored 35 gives 0.35, and a missing value gives full volume.
    return isMusicMute() ? 0 : Store::shared().number("musicValue", 100) / 100;
}

double AudioControl::getSoundVolume()
{
    return isSoundMute() ? 0 : Store::shared().number("soundValue", 100) / 100;
}

void AudioControl::setAllMusicVolume(double volume)
{
    if (volume != (isMusicMute() ? 0 : 1)) Sound::shared().setVolume(musicId_, volume);
}

void AudioControl::setAllSoundVolume(double volume)
{
    if (volume == 0 && !isSoundMute()) stopAllEffects();
}

void AudioControl::setAllAudioVolume(double volume)
{
    if (volume != (isSoundMute() ? 0 : 1)) Sound::shared().setVolume(musicId_, volume);
    setAllSoundVolume(volume);
}

// --- Music ---

void AudioControl::playMusic(const MusicParams& music)
{
    // The music switch is not checked here. Silence comes from the share, so the piece becomes the
    // current one even with the music off.
    curMusic_ = music;
    Sound::shared().stop(musicId_);
    musicId_ = Sound::shared().playMusic(music.audioFile, music.isLoop, music.from);
}

std::optional<AudioControl::MusicParams> AudioControl::getCurMusicParams() const
{
    std::optional<MusicParams> music = curMusic_;
    // Only the copy gets the present place. Handing it to playMusic continues the piece from
    // there.
    if (music) music->from = Sound::shared().place(musicId_);
    return music;
}

void AudioControl::lowerMusic(bool isLow)
{
    isMusicLow_ = isLow;
    applyMusicShare();
}

void AudioControl::applyMusicShare() const
{
    // Silence wins over lowering: the share is 0 when switched off or silenced, otherwise 0.35
    // when low and 1 when not.
    Sound::shared().setMusicShare(isMusicMute() || silences > 0 ? 0 : isMusicLow_ ? kLowMusic : 1);
}

void AudioControl::stopMusic()
{
    curMusic_.reset();
    Sound::shared().stop(std::exchange(musicId_, Sound::kNone));
}

std::optional<double> AudioControl::getVolume() const
{
    if (musicId_ == Sound::kNone) return {};
    return Sound::shared().volume(musicId_);
}

void AudioControl::volumeGroupAudio(double volume)
{
    // With the sound off, 0.4 is ignored, while 0 and 1 pass.
    if (isSoundMute() && volume > 0 && volume < 1) return;
    Sound::shared().setVolume(musicId_, volume);
}

bool AudioControl::playWebMusic(const std::string& address)
{
    if (address.find("http://") == address.npos && address.find("https://") == address.npos) return false;
    // The name follows from the address alone, so a later call finds the file that an earlier one
    // fetched.
    std::string file = HttpRequest::hash(address) + ".mp3";
    if (Files::exists(file)) {
        playMusic(file);
        return true;
    }
    HttpRequest::getInstance().downloadMp3(address);
    return false;
}

// --- Effects ---

Sound::Id AudioControl::playEffect(const std::string& audioFile, const Effect& effect)
{
    // An effect that ends by itself stays in latest_, so a single one remains blocked until its
    // entry is removed.
    if (isSoundMute() || (effect.isSingle && latest_.contains(audioFile))) return Sound::kNone;
    tracks_.cleanupExpiredTracks();
    if (tracks_.shouldReleaseTrackBeforePlay()) tracks_.releaseOneTrackForCapacity();
    Sound::Id id = Sound::shared().play(audioFile, effect.loop);
    // Sound may still refuse after room was made. One more track is then given up for a second and
    // last try.
    if (id == Sound::kNone && tracks_.releaseOneTrackForCapacity())
        id = Sound::shared().play(audioFile, effect.loop);
    if (id == Sound::kNone) return id;
    latest_[audioFile] = id;
    tracks_.addActiveTrack(id, effect.exempt);
    return id;
}

void AudioControl::playEffectWithInterval(const std::string& audioFile, double interval, const Effect& effect)
{
    if (isSoundMute()) return;
    auto [last, isNew] = intervals_.try_emplace(audioFile, Clock::now());
    // A refused call leaves the time alone. With an interval of 1 s and calls at 0, 0.6 and 1.2 s,
    // the first and third play.
    if (!isNew && Clock::now() - last->second < interval) return;
    last->second = Clock::now();
    playEffect(audioFile, effect);
}

void AudioControl::stopEffect(const std::string& audioFile)
{
    auto latest = latest_.find(audioFile);
    if (latest == latest_.end()) return;
    stopEffectById(latest->second);
    latest_.erase(latest);
}

void AudioControl::stopEffectById(Sound::Id id)
{
    Sound::shared().stop(id);
    tracks_.removeActiveTrack(id);
}

void AudioControl::stopAllEffects()
{
    for (const auto& [file, id] : latest_) Sound::shared().stop(id);
    cleanAllSingleTag();
}

void AudioControl::stopGroupAudio(std::string_view group)
{
    if (group == "music") return stopMusic();
    Sound::shared().stopAll();
    musicId_ = Sound::kNone;
    latest_.clear();
}

void AudioControl::cleanAllSingleTag()
{
    latest_.clear();
    tracks_.clear();
}

// --- Preloading ---

std::vector<std::string> AudioControl::preloadAudio(const std::string& prefix, std::vector<std::string> names,
                                                    std::function<void(const Value&)> endCallback)
{
    if (!endCallback) endCallback = [](const Value&) {};
    for (std::string& name : names) name = prefix + name;
    if (names.empty()) endCallback({});
    std::vector<Action> steps;
    for (const std::string& file : names) {
        // The address is compared, not the text, so of two equal names only the one in last place
        // counts as last. This needs `file` to be a reference into `names`.
        Value loaded = {{"time_start", ServerClock::getServerTime()},
                        {"file_path", file},
                        {"isLast", &file == &names.back()}};
        steps.push_back(delay(kPreloadInterval));
        steps.push_back(call([this, file, loaded, endCallback] {
            preloadEffect(file);
            loaded.set("time_end", ServerClock::getServerTime());
            endCallback(loaded);
        }));
    }
    // Without a scene nothing is loaded and the callback is not called, though the paths are still
    // returned.
    if (Scene* scene = Stage::shared().scene(); scene && !steps.empty())
        scene->run(sequenceOf(std::move(steps)));
    return names;
}
