#include "src/SlotGameTheme/Common/BaseSlotDialog.h"

#include "src/Common/ClassRegistry.h"
#include "src/Common/FONTS.h"
#include "src/SlotGameTheme/core/SlotAudioManager.h"
#include "src/UI/CreatorUI/MRControllerBase.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/LabelNumRoll.h"

namespace {

constexpr int kCoins = 2; // a dialog_type

const ClassRegistry::Entry baseSlotDialogEntry("SlotGameTheme/Common/BaseSlotDialog",
                                               [](const Value& data, const Once<>&) {
                                                   return std::make_shared<BaseSlotDialog>(data);
                                               });

} // namespace

BaseSlotDialog::BaseSlotDialog(const Value& data) : data_(data)
{
    Node& root = add(CreatorUITools::getInstance().createUi(data["path"].text())).need("root");
    dialogConfig_ = nodeConfig(root, "dialogConfig");
    if (Value info = dialogConfig_["btn_info"]) {
        mainButton_ = root.need<Button>(info["node"].text());
        initMainButton(info);
    }
    if (Value info = dialogConfig_["label_info"]) {
        mainLabel_ = root.need<Label>(info["node"].text());
        initMainLabel(info);
    }
}

void BaseSlotDialog::initMainButton(const Value& btn_info)
{
    constexpr int kAboveAll = 48;
    mainButton_->onClick([this] { onMainButtonClick(); });
    std::string picture = btn_info["btn_progress_bar"].text();
    if (!Sheets::picture(picture)) return;
    progressBar_ = mainButton_->add(std::make_shared<ProgressBar>(picture), kAboveAll);
    progressBar_->setBar({1, 0.5}, {1, 0});
    progressBar_->setPercentage(100);
    progressBar_->setPosition(mainButton_->width() / 2, mainButton_->height() / 2);
}

void BaseSlotDialog::initMainLabel(const Value& label_info)
{
    constexpr int kUpdates = 24; // a second
    if (double width = label_info["max_width"].number(); width > 0)
        mainLabel_->shrinkToWidth(static_cast<float>(width));
    bool isCoins = dialogConfig_["dialog_type"].integer() == kCoins;
    int max_length = static_cast<int>(label_info["max_length"].integer());
    auto write = [isCoins, max_length](double value) {
        if (max_length > 0) return FONTS::formatByCount4(value, max_length, false, true);
        return isCoins ? FONTS::formatCoinsInTheme(value) : FONTS::int2String(value);
    };
    auto& roll = LabelNumRoll::of(*mainLabel_);
    roll.nrInit(0, kUpdates, write);
    if (!isCoins) roll.nrSetCurValue(data_["win_spins"].number());
}

// --- Opening ---

void BaseSlotDialog::onEnter()
{
    if (std::exchange(isOpened_, true)) return;
    callBack("init_callback");
    playOpenAnimation();
}

void BaseSlotDialog::playOpenAnimation()
{
    constexpr double kCount = 2; // seconds
    if (mainLabel_ && dialogConfig_["dialog_type"].integer() == kCoins)
        LabelNumRoll::of(*mainLabel_).nrStartRoll(0, data_["win_coins"].number(), kCount);
    playAudio("open_audio");
    run(sequence(delay(dialogConfig_["open_time"].number()), call([this] {
                     if (mainButton_) mainButton_->setTouchable(true);
                     checkAutoClose();
                     callBack("open_callback");
                 })));
}

void BaseSlotDialog::checkAutoClose()
{
    double seconds = dialogConfig_["auto_close_time"].number();
    if (seconds <= 0) return;
    if (progressBar_) progressBar_->progressTo(seconds, 0);
    run(sequence(delay(seconds), call([this] { onMainButtonClick(); })));
}

// --- Closing ---

void BaseSlotDialog::onMainButtonClick()
{
    constexpr double kEmpties = 0.3;
    if (std::exchange(isClick_, true)) return;
    if (mainButton_) mainButton_->setTouchable(false);
    if (progressBar_) progressBar_->progressTo(kEmpties, 0);
    if (mainLabel_) LabelNumRoll::of(*mainLabel_).nrOverRoll();
    callBack("click_callback");
    playAudio("close_audio");
    run(sequence(delay(dialogConfig_["close_time"].number()), call([this] { close(); })));
}

void BaseSlotDialog::close()
{
    auto self = shared_from_this(); // the callback may clear the layer
    callBack("end_callback");
    removeFromParent();
}

void BaseSlotDialog::playAudio(const char* name) const
{
    SlotAudioManager::getInstance().playMusicByName(dialogConfig_[name].text());
}

void BaseSlotDialog::callBack(const char* name)
{
    data_[name](Value(shared_from_this()));
}
