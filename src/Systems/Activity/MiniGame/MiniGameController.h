#pragma once

#include "engine/core/Geometry.h"
#include "src/Systems/Activity/MiniGame/MiniGameTokens.h"
#include "src/Systems/CommonRewards/Rewards.h"

class CreatorNode;
class Prize;
class Skeleton;

/// Base of every mini-game's controller. A game gives it a descriptor and adds its moves:
///
///     Claim cut_{*this, "package_tracker_cut", [this](const Value& reply) { tellReply(reply); }};
///
/// Its bases have one job each: MiniGameState the server's block, MiniGameMarks what the player has seen, and
/// MiniGameTokens spins, chips and the multiplier. This class opens the screens and plays the music.
class MiniGameController : public MiniGameTokens {
public:
    using MakeDialog = std::function<std::shared_ptr<CreatorNode>(const Value& data)>;
    /// The multiplier popup, which gets {act_type, act_data}.
    static constexpr const char* kChoosePopup = "choose_mode_popup";

    explicit MiniGameController(MiniGameDescriptor descriptor);
    /// Null when the activity is no mini-game of this build.
    static MiniGameController* find(std::string_view activityName);
    static MiniGameController* find(int activityId);

    // --- Entering ---

    /// Calls back at once when the game cannot be played.
    void showDialog(const Value& data = {}, Once<Value> callback = {}, bool overlap = true) override;
    /// The multiplier popup first, when a choice is due. `data.style` says where both open.
    void openMainDialog(const Value& data = {}, Once<Value> callback = {}) override;
    /// Opens the chooser when the player has to pick a game first, and says whether it did.
    bool yieldToChooser() const;
    /// Null unless it is open.
    std::shared_ptr<CreatorNode> tryGetRecordMainDialog() const;

    // --- Dialogs, by the keys of the descriptor's `popupNameEnum`. Any other key is a popup key itself ---

    bool hasDialog(std::string_view dialogKey) const
    {
        return descriptor().popupNameEnum.contains(dialogKey);
    }
    std::string popupKeyOf(std::string_view dialogKey) const;
    /// Enters the dialog's popup, which waits for the game's package, those of all boards, and `alsoNeeded`.
    /// Call it in the constructor.
    void addDialog(std::string_view dialogKey, MakeDialog make, const char* alsoNeeded = nullptr) const;
    void openDialogByKey(std::string_view dialogKey, const Value& data = {}, Once<Value> callback = {},
                         OpenStyle placement = OpenStyle::AtOnce) const;
    /// The rules, from the page `data.startIndex` or `data.init_page`.
    void showInfoDialog(const Value& data = {}, Once<Value> callback = {}, bool overlap = true) const;
    /// The rules' page on the multiplier.
    void onClickChooseMultiStar() const;

    /// What the latest move has won beside its Prize, since only the game itself counts it. The dialogs that
    /// show the Prize name it too.
    virtual Reward wonBesides() const { return {RewardKind::GameItem, 0}; }

    // --- What an ended run has left in the inbox ---

    /// A copy of the game's entry; empty without one.
    Value getMailData() const;
    void requestCollectInboxReward(Once<Prize> answered, std::string_view prize_type = "1",
                                   int collect_type = 1) const;

    // --- The package's files ---

    std::string getUiPath(std::string_view layout) const { return packagePath("ui/", layout); }
    std::string getPicturePath(std::string_view file) const { return packagePath("nopack/", file); }
    std::string getIconPath() const { return getPicturePath(descriptor().tokenIcon); }
    /// Beside the grand prize in the multiplier popup.
    std::string getChooseModeCoinsIconPath() const;
    virtual std::string getCatalogPicture(int set, int piece) const
    {
        return getPicturePath("catalog_" + std::to_string(set) + "_" + std::to_string(piece) + ".png");
    }
    enum class Badge { Ratio = 1, Multiplier };
    /// The factor on the prizes of the catalogue's or album's present round.
    virtual double getCardMul() const { return 1; }
    /// Dresses a badge with `Label_Mul` or `Label_Ratio`, and `Sprite_Bg`, for a factor, by default that of
    /// getCardMul(). A Ratio reads "+10%"; the text of a Multiplier is the caller's.
    void loadCardMulNode(Node& node, Badge type = Badge::Ratio, std::optional<double> mul = {}) const;
    /// The skeleton of this file name, or of the one that the descriptor's `SpinePath` has for it.
    std::string getSpinePath(std::string_view name) const;
    /// Plays one of the descriptor's `spines` on the node; null for any other name.
    Skeleton* createSpine(std::string_view name, Node& node, Vec2 pos = {}) const;

    // --- Music ---

    void addDialogCount() { ++dialog_count; }
    void reduceDialogCount() { --dialog_count; }
    int getDialogCount() const { return dialog_count; }
    void playBgMusic();
    void recoverLastMusic();
    /// Repeats a sound of the package until stopMusic().
    void playLoop(std::string_view name) const;
    static void stopMusic(std::string_view name);

protected:
    /// What is sent now reaches the server.
    static bool isOnline();
    /// Calls back after each login, reconnect and return to the lobby while the game's board is closed: the
    /// moment to send what was played offline.
    void onBackWhileClosed(std::function<void()> back);
    /// Hears every event's collect. Pushes COLLECT_INBOX_REWARD when the game's own entry has a `prize_dict`.
    virtual void onReceiveInboxExpiredData(const Value& reply);

private:
    std::string packagePath(std::string_view folder, std::string_view name) const;
    void showGameDialog(const Value& data, Once<Value> callback);
    void openAfterChoice(const Value& data, Once<Value> callback, OpenStyle placement);

    int dialog_count = 0;
    bool playing_music = false;
};
