/*
 * Builds a preview screen from a layout and fills it with running samples of the shared UI parts.
 * The constructor sets up labels, buttons and the scratch card, registers the popup, then
 * schedules one collect() and one openPopup(). collect() flies coins and rolls the counter to
 * balance_; openPopup() pauses the layout's nodes and, in its callback, resumes them and collects
 * again. Two of the buttons call the same methods, so both can be repeated by hand.
 */
#include "tools/show/CommonGallery.h"

#include "engine/core/Clock.h"
#include "src/Common/ClassRegistry.h"
#include "src/MirtPlugins/EraserRecorder.h"
#include "src/UI/ANIMATE.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Labels/LabelNumRoll.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/UICommonButton.h"

namespace {

// The key equals the layout's name, so Show::open() creates this class instead of the bare layout.
const auto commonGalleryEntry = ClassRegistry::entryOf<CommonGallery>("gallery/ui/common");

class GalleryPopup : public CreatorNode {
public:
    explicit GalleryPopup(const std::string& key) : CreatorNode("gallery/ui/popup", key)
    {
        UICommonButton::create(root().need("collect_node"), {"COLLECT", [this] { hide(); }});
    }
};

void pauseAll(Node& node, bool isPaused)
{
    // Walks the subtree as it stands at the call; a node that is added later is not reached.
    isPaused ? node.pause() : node.resume();
    for (const auto& child : node.children()) pauseAll(*child, isPaused);
}

/// A zigzag over the card, as a finger would rub it.
Value rubbing(Size card)
{
    Value log = Value::table();
    for (int i = 0; i <= 90; ++i) {
        // Integer division makes rows of 15 points, and odd rows run backwards so that the stroke
        // does not jump. On a card 480 wide, i = 14 ends row 0 at x = 440 and i = 15 starts row 1
        // there.
        double row = i / 15, along = i % 15 / 14.0;
        if (i / 15 % 2) along = 1 - along;
        double x = 40 + along * (card.width - 80), y = card.height - 40 - row * 42;
        log.add({{"pixelPos", {{"x", x}, {"y", y}}}, {"time", 1 / 30.0}});
    }
    return log;
}

} // namespace

CommonGallery::CommonGallery() : ui_(CreatorUITools::getInstance().createUi("gallery/ui/common"))
{
    add(ui_);
    coins_ = &ui_->need<Label>("root.counter.coins");
    coins_->shrinkToWidth(320);
    LabelNumRoll::of(*coins_).nrSetCurValue(balance_);
    ActionTools::drawLineOnNode(ui_->need<Label>("root.price"), {.lineDiffLength = 16, .diff_pos = {-8, 0}});
    ActionTools::floatingBreathNode(ui_->need("root.gift"));
    // The end is fixed once and captured by value; the remainder comes from the clock at each
    // call, so it cannot drift.
    double end = Clock::now() + 18729;
    CountDownLabel::start(ui_->need<Label>("root.clock.time"), [end] { return end - Clock::now(); });
    addButtons();
    addCard();

    // Must be merged before openPopup() asks for the same key, which the sequence below does about
    // 4.5 seconds in.
    PopupEntry popup;
    popup.create = [](const std::string& key, const Value&) { return std::make_shared<GalleryPopup>(key); };
    PopupController::getInstance().mergePopupConfig("gallery_popup", popup);
    run(sequence(delay(0.5), call([this] { collect(); }), delay(4), call([this] { openPopup(); })));
}

void CommonGallery::addButtons()
{
    auto make = [this](const std::string& name, UICommonButton::Options options) -> UICommonButton& {
        return UICommonButton::create(ui_->need("root.btn_" + name), options);
    };
    make("normal", {"COLLECT", [this] { collect(); }});
    make("pressed", {"PRESSED"}).setPressLook(1.1f, 0.7f);
    make("blue", {.label_str = "AGAIN", .btn_color = "blue"});
    make("off", {"LOCKED"}).setEnabled(false);
    make("violet", {.label_str = "LATER", .btn_size = 2, .btn_color = "violet"});
    make("small", {.label_str = "SMALL ONE", .btn_size = 3});
    make("popup", {.label_str = "OPEN POPUP",
                   .touchFunc = [this] { openPopup(); },
                   .is_pop = true,
                   .ProgressBarRunTime = 60});
}

void CommonGallery::addCard()
{
    auto& card = ui_->need("root.card")
                     .add(std::make_shared<Eraser>(Eraser::Options{.bg_sp_path = "gallery/prize.png",
                                                                   .front_sp_path = "gallery/coat.png",
                                                                   .point_sp_path = "commonpics/kong.png",
                                                                   .point_radius = 34}));
    EraserRecorder::of(card).playRecordMraser(rubbing({480, 290}));
}

void CommonGallery::collect()
{
    Node& root = ui_->need("root");
    Node& counter = root.need("counter");
    // Both ends are converted to the space of root, the node that is handed to the flight.
    Vec2 from = root.fromWorld(ui_->need("root.btn_normal").toWorld({}));
    Vec2 to = root.fromWorld(counter.need("coin").worldCenter());
    ANIMATE::Flight coins{.count = 14, .duration = 0.8, .interval = 0.06};
    double arrival = ANIMATE::bezierForNewCoins2(root, from, to, coins, "", true);
    balance_ += 750000;
    // The roll starts after coins.duration and ends half a second after arrival: with an arrival
    // of 1.6 it starts at 0.8 and lasts 1.3, until 2.1. balance_ is read when the roll starts, so
    // another collect() made meanwhile is already in the total.
    run(sequence(delay(coins.duration), call([this, arrival, seconds = coins.duration] {
                     LabelNumRoll::of(*coins_).nrStartRoll({}, balance_, arrival - seconds + 0.5);
                 })));
}

void CommonGallery::openPopup()
{
    pauseAll(*ui_, true);
    PopupController::getInstance().popupDialogDirectly("gallery_popup", {}, [this](const Value&) {
        // Resuming comes first, because collect() works on nodes below ui_.
        pauseAll(*ui_, false);
        collect();
    });
}
