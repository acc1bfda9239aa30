/*
 * Shows one symbol on a reel cell and plays its animations. The cell is a stack of fixed layers:
 * updateSymbolView() looks up the key's entry, sets the picture and refills the decoration layers,
 * while skeletons go to the animation layers or to a parent outside the reel. symbolState_ tells
 * the methods what the cell is doing, and spine_ is the one skeleton that landing, idle,
 * anticipation and win share. A landing ends in idle, or in anticipation if that was asked for
 * meanwhile. stopAllAnimations() brings the cell back to rest from any state.
 */
#include "src/SlotGameTheme/Common/BaseSlotSymbol.h"

#include "engine/io/Files.h"
#include "engine/text/Label.h"
#include "src/Common/DataFile.h"
#include "src/Common/FONTS.h"
#include "src/UI/CreatorUITools.h"

using State = SYMBOL_STATE_CONFIG;

// Entries stand in the order of the Layer enum, which indexes them and layers_; a new layer must
// go to the same place in both.
const std::array<std::pair<const char*, int>, BaseSlotSymbol::kLayers> BaseSlotSymbol::kLayerNames = {{
    {"tail_node", 1},
    {"below_ani_node", 2},
    {"sprite", 3},
    {"child_node", 4},
    {"child_label_node", 5},
    {"child_label_node2", 6},
    {"child_image_node", 7},
    {"child_image_node2", 8},
    {"above_ani_node", 10},
    {"top_ani_node", 100},
}};

BaseSlotSymbol::BaseSlotSymbol(std::shared_ptr<const ThemeArt> art, int colid, int index)
    : art_(std::move(art)), col_(colid)
{
    setCascade(true, true);
    for (size_t i = 0; i < kLayers; ++i) {
        auto layer = i == Picture ? std::make_shared<Sprite>() : std::make_shared<Node>();
        layer->setName(kLayerNames[i].first);
        layer->setCascade(true, true);
        layers_[i] = &add(layer, kLayerNames[i].second);
    }
    // Keys count from 1, so a cell made with index 0 first shows key 1.
    updateSymbolView(index + 1, colid);
}

// --- Looks ---

void BaseSlotSymbol::updateSymbolView(int key, int col)
{
    // The key and its entry change even when the entry is null; type, column and look then stay
    // those of the last symbol that had one.
    key_ = key;
    config_ = art_->getSymbolConfig()[key];
    if (!config_) return;
    type_ = static_cast<SYMBOL_TYPE>(config_["type"].integer());
    col_ = col;
    if (std::string picture = art_->getSymbolSpriteList()[key].text(); !picture.empty()) picture_ = picture;
    showPicture();
    decorate(Label1, "child_label", &BaseSlotSymbol::makeLabel);
    decorate(Label2, "child_label2", &BaseSlotSymbol::makeLabel);
    decorate(Child, "child_node", &BaseSlotSymbol::makeLayout);
    decorate(Image1, "child_image", &BaseSlotSymbol::makeImage);
    decorate(Image2, "child_image2", &BaseSlotSymbol::makeImage);
    decorate(Tail, "tail_image", &BaseSlotSymbol::makeImage);
}

/// Pictures have two pixels a point, smeared ones one.
void BaseSlotSymbol::showPicture()
{
    if (picture_.empty()) return;
    auto& sprite = static_cast<Sprite&>(*layers_[Picture]);
    // Without a smeared frame the sharp picture stays, at its own scale. A picture 200 pixels wide
    // is drawn at 0.5 and its smeared frame of 100 pixels at 1, so both cover 100 points.
    Frame smeared = isSmeared_ ? Sheets::picture(ThemeArt::smeared(picture_)) : Frame();
    smeared ? sprite.setFrame(smeared) : sprite.setPicture(picture_);
    sprite.setScale(smeared ? 1 : 0.5f);
}

void BaseSlotSymbol::setSmeared(bool isSmeared)
{
    if (isSmeared_ == isSmeared) return;
    isSmeared_ = isSmeared;
    showPicture();
    // The layers are hidden, not the nodes in them, so a symbol that is given to the cell while it
    // is smeared has its decoration hidden too. The tail is not in the list and stays in view.
    for (Layer layer : {Child, Label1, Label2, Image1, Image2}) layers_[layer]->setVisible(!isSmeared);
}

void BaseSlotSymbol::decorate(Layer layer, const char* field,
                              std::shared_ptr<Node> (BaseSlotSymbol::*make)(const Value&))
{
    // Emptied before anything is checked, so that nothing of the previous symbol is left when this
    // one has no such record.
    layers_[layer]->removeAllChildren();
    Value record = config_[field];
    // A tail is made only for a spinning cell, so the state must be SPINNING before
    // updateSymbolView() is called.
    if (!record || (layer == Tail && symbolState_ != State::SPINNING)) return;
    auto node = (this->*make)(record);
    if (!node) return;
    node->setName(field);
    if (record["delta_pos"]) node->setPosition(dataFile::point(record["delta_pos"]));
    layers_[layer]->add(node);
}

std::shared_ptr<Node> BaseSlotSymbol::makeLabel(const Value& record)
{
    std::string font = record["font"].text();
    if (!art_->isListed("fnt_list", font)) return nullptr;
    auto label = std::make_shared<Label>(art_->getFntFilePath(font));
    if (float size = dataFile::length(record["font_size"]); size > 0) {
        label->setFontSize(size);
        label->setLineHeight(size);
    }
    label->setAlign(HAlign::Center, VAlign::Center);
    // The text comes from the symbol's entry and not from the label's record, so both labels of a
    // symbol show the same. Without a function it is the key itself, formatted as a number.
    Value text = config_["custom_text"];
    int longest = static_cast<int>(record["max_len"].integer(5));
    label->setText(text.isFunction() ? text(key_).toText()
                                     : FONTS::formatByCount4(key_, longest, true, true));
    return label;
}

std::shared_ptr<Node> BaseSlotSymbol::makeLayout(const Value& record)
{
    std::string layout = record["csb_file"].text();
    if (!art_->isListed("csb_list", layout)) return nullptr;
    auto node = CreatorUITools::getInstance().createUi(art_->getCsbPath(layout));
    // A layout that comes back without children counts as missing.
    if (node->children().empty()) return nullptr;
    record["init_func"](Value(std::shared_ptr<Object>(node)));
    return node;
}

std::shared_ptr<Node> BaseSlotSymbol::makeImage(const Value& record)
{
    // A tail may be the picture of a symbol.
    std::string picture = art_->getSymbolSpriteList()[record["sprite"]].text();
    if (picture.empty()) picture = art_->getFilePath(record["sprite"].text());
    // A name with '#' is looked up among the sheets, any other on disk.
    if (picture.starts_with('#') ? !Sheets::picture(picture) : !Files::exists(picture)) return nullptr;
    auto image = std::make_shared<Sprite>(picture);
    image->setScale(dataFile::length(record["scale"], 1));
    return image;
}

void BaseSlotSymbol::refreshZOrder(int col_zorder)
{
    setZ(static_cast<int>(config_["zOrder"].integer()) + col_zorder);
}

void BaseSlotSymbol::checkHideTail()
{
    layers_[Tail]->removeAllChildren();
}

// --- Animations ---

Value BaseSlotSymbol::animation(const char* role) const
{
    return config_["animation"][role];
}

/// A skeleton that is there already plays on, wherever it is; it holds all of the symbol's animations.
Value BaseSlotSymbol::setOrPlaySpine(const char* role, bool isLoop)
{
    std::string key = animation(role).text();
    Value preset = art_->resolveSymbolAnimationConfig(key);
    if (!preset) return {};
    if (spine_) {
        ThemeArt::applySpineSkin(*spine_, preset["skin"].text());
        spine_->play(preset["animation"].text(), isLoop);
    } else {
        spine_ = art_->addSpineAnimation({.key = key,
                                          .parent = layers_[AboveAni],
                                          .pos = Vec2(),
                                          .zOrder = 0,
                                          .isRetain = true,
                                          .isLoop = isLoop});
    }
    return preset;
}

void BaseSlotSymbol::stopAllAnimations()
{
    pendingAnticipation_ = false;
    stopAll();
    setVisible(true);
    setOpacity(255);
    setScale(1);
    // The callback goes first: dropping the handle does not remove a skeleton that was moved out
    // of the cell, and its next end must not reach a cell that has been reset.
    if (spine_) spine_->onEnd(nullptr);
    spine_ = nullptr;
    for (Node* layer : layers_) layer->setVisible(true);
    for (Layer layer : {BelowAni, AboveAni, TopAni}) layers_[layer]->removeAllChildren();
    changeSymbolState(State::STATIC);
}

void BaseSlotSymbol::changeToDampState()
{
    pendingAnticipation_ = false;
    if (!animation("damp")) return;
    changeSymbolState(State::DAMP);
    Value preset = setOrPlaySpine("damp", false);
    if (!preset || !spine_) return;
    std::string landing = preset["animation"].text();
    // The same skeleton plays other animations too, so only the end of the landing counts. The
    // handle covers a cell that is gone before its skeleton.
    spine_->onEnd([cell = Handle<BaseSlotSymbol>(*this), landing](const std::string& ended) {
        if (cell && ended == landing) cell->endDamp();
    });
}

void BaseSlotSymbol::endDamp()
{
    spine_->onEnd(nullptr);
    if (!pendingAnticipation_) return changeToIdleState();
    // The state must leave DAMP first; otherwise changeToAnticipationState() would only note the
    // wish again and nothing would play.
    changeSymbolState(State::ANTICIPATION);
    changeToAnticipationState();
}

void BaseSlotSymbol::changeToIdleState()
{
    if (!animation("idle")) return;
    if (spine_) spine_->removeFromParent(); // it may play outside of the reel
    // This also shows a cell that playWin() has hidden. It sets STATIC and drops the skeleton, so
    // the idle state is set after it, and a new skeleton is made inside the cell.
    stopAllAnimations();
    changeSymbolState(State::IDLE);
    setOrPlaySpine("idle", true);
}

bool BaseSlotSymbol::changeToAnticipationState()
{
    if (!animation("anticipation")) return false;
    // During a landing the wish is only noted, and endDamp() fulfils it.
    pendingAnticipation_ = symbolState_ == State::DAMP;
    if (pendingAnticipation_) return true;
    changeSymbolState(State::ANTICIPATION);
    return setOrPlaySpine("anticipation", true).exists();
}

void BaseSlotSymbol::leaveAnticipationState()
{
    // A landing under way then ends in idle.
    pendingAnticipation_ = false;
    if (symbolState_ == State::ANTICIPATION) changeToIdleState();
}

void BaseSlotSymbol::elevateSymbolSpine(Node& new_Parent)
{
    if (spine_) spine_->changeParent(new_Parent);
}

// An action moves the cell itself, so the cell stays visible; a prefab or a skeleton is drawn on
// the other parent in its place. A skeleton loops if either the caller or its preset says so,
// while isLoop is not passed on for the other two kinds. Without a preset, state and visibility
// stay as they were.
void BaseSlotSymbol::playWin(const char* role, Vec2 cellPos, Node& parent, int zOrder, bool isLoop)
{
    std::string key = animation(role).text();
    Value preset = art_->resolveSymbolAnimationConfig(key);
    if (!preset) return;
    std::string kind = art_->getSymbolAnimationType(key);
    bool loops = isLoop || preset["loop"].boolean();
    changeSymbolState(State::WIN_LINE);
    setVisible(kind == SYMBOL_ANIMATION_TYPE::ACTION);
    if (kind == SYMBOL_ANIMATION_TYPE::ACTION || kind == SYMBOL_ANIMATION_TYPE::PREFAB) {
        art_->addAnimationEffect(
            {.key = key, .parent = &parent, .pos = cellPos, .zOrder = zOrder, .target = this});
    } else if (spine_) {
        // The old place is not kept, as cellPos is set right after in the new parent's space.
        spine_->changeParent(parent, false, zOrder);
        spine_->setPosition(cellPos);
        spine_->play(preset["animation"].text(), loops);
    } else {
        spine_ = art_->addSpineAnimation({.key = key,
                                          .parent = &parent,
                                          .pos = cellPos,
                                          .zOrder = zOrder,
                                          .isRetain = true,
                                          .isLoop = loops});
    }
}

void BaseSlotSymbol::setNextAnimationState(SYMBOL_STATE_CONFIG next_state)
{
    if (next_state != State::IDLE || !spine_) return;
    // This replaces any callback set before, that of a landing included, and the first animation
    // to end triggers it.
    spine_->onEnd([cell = Handle<BaseSlotSymbol>(*this)](const std::string&) {
        if (!cell) return;
        cell->spine_->onEnd(nullptr);
        cell->changeToIdleState();
    });
}

void BaseSlotSymbol::resetSymbolAnimationByType(SYMBOL_TYPE symbol_type, SYMBOL_STATE_CONFIG symbol_state)
{
    if (type_ == symbol_type) changeSymbolState(symbol_state);
}
