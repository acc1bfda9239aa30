#pragma once

#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ProgressBar.h"

/// A popup of a theme that shows one number, coins or spins, until it is clicked or closes by itself. The
/// `dialogConfig` on the layout's root says which nodes it uses, by their paths from there:
///
///     {"dialog_type": 2, "btn_info": {"node": "btn", "btn_progress_bar": "#..."},
///      "label_info": {"node": "num", "max_width": 440, "max_length": 0}, "spine_info": {"node": "wolf"},
///      "open_time": 0.6, "close_time": 0.2, "open_audio": "key", "close_audio": "key", "auto_close_time": 8}
///
/// The popup does without a node that the layout lacks. Its `dark` fades in and out, and its `body` pops in,
/// by a clip of its own if it has one, and out.
///
/// Type 2 counts `win_coins` up, in two seconds or `roll_time`; any other shows `win_spins`. Opened by
/// SlotUIManager::openPopupUI, whose data may have functions that are called with the popup: `init_callback`,
/// `open_callback` when it is open, `click_callback`, and `end_callback` when it has closed.
class BaseSlotDialog : public Node {
public:
    explicit BaseSlotDialog(const Value& data);

    /// What the popup was opened with.
    const Value& data() const { return data_; }
    /// Null when the layout has none.
    Skeleton* mainSpine() const { return mainSpine_.get(); }

    void onMainButtonClick();
    void enableMainButton(bool enable);
    /// Calls back after so many seconds, which the button's countdown bar shows.
    void addAutoCloseDelay(double seconds, std::function<void()> callback);
    void setProgressBarDisappearQuickly();
    /// Calls `end_callback` and removes the popup.
    void close();

private:
    void onEnter() override;
    void onExit() override { takeKey(false); }
    void takeKey(bool on) const;
    void initMainButton(const Value& btn_info);
    void initMainLabel(const Value& label_info);
    void playOpenAnimation();
    void playCloseAnimation(double seconds);
    void checkAutoClose();
    void playAudio(const char* name) const;
    void callBack(const char* name);
    bool showsCoins() const;
    double finalValue() const { return data_[showsCoins() ? "win_coins" : "win_spins"].number(); }

    Value data_, dialogConfig_;
    Handle<Node> dark_, body_;
    Handle<Button> mainButton_;
    Handle<Label> mainLabel_;
    Handle<Skeleton> mainSpine_;
    Handle<ProgressBar> progressBar_; // the time left until it closes by itself
    bool isOpened_ = false, isClick_ = false;
};
