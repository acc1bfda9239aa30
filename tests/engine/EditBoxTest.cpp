/*
 * Works a text field through simulated touches, key presses and typed text, and checks its content
 * and the events it reports. Text goes to the one shared keyboard, which passes it to the field
 * that is open, so opening, closing and removing fields decides where it ends up. No font is
 * loaded; cursor places rest on a fixed width for a letter.
 */
#include "engine/widgets/EditBox.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/scene/Keyboard.h"
#include "engine/scene/Stage.h"

#include <gtest/gtest.h>

namespace {

struct EditBox_ : testing::Test {
    EditBox_()
    {
        logs::setSink([](logs::Level, std::string_view) {}); // no font here: measures alone matter
        scene = std::make_shared<Scene>("scene");
        Stage::shared().runScene(scene);
        box = &field(300);
        box->began = [this] { events += "began "; };
        box->changed = [this] { events += "changed "; };
        box->ended = [this] { events += "ended "; };
        box->returned = [this] { events += "returned "; };
    }
    ~EditBox_() override
    {
        Stage::shared().clear();
        logs::setSink(nullptr);
    }

    EditBox& field(float y)
    {
        EditBox& made = scene->add(std::make_shared<EditBox>("none.ttf", 20));
        made.setSize({200, 100});
        made.setPosition(300, y);
        return made;
    }
    void tap(Vec2 place, Vec2 moved = {})
    {
        Touches& touches = Stage::shared().touches();
        touches.begin(0, place);
        touches.end(0, place + moved);
        Stage::shared().frame(0.1);
    }
    /// Keys apart by blanks: ^ stands for Control, + for Shift, and ' before what is typed.
    void press(const std::string& keys)
    {
        // The marks may stand in either order: +^Right loses both and leaves Right with shift and
        // control set. A key that begins with ' is typed as text, so 'abcdef enters six letters at
        // once.
        for (std::string key : split(keys, ' ')) {
            Keyboard::Key pressed;
            for (; key[0] == '^' || key[0] == '+'; key.erase(0, 1))
                (key[0] == '^' ? pressed.hasControl : pressed.hasShift) = true;
            pressed.name = key;
            key[0] == '\'' ? Keyboard::shared().type(key.substr(1)) : Keyboard::shared().press(pressed);
        }
    }
    // Empties the record as it is read, so a check sees only what happened since the one before.
    std::string happened() { return std::exchange(events, ""); }

    std::shared_ptr<Scene> scene;
    // Owned by the scene, so it is valid as long as the scene keeps the field.
    EditBox* box;
    std::string events;
};

TEST_F(EditBox_, aTapOpensItAndATouchElsewhereEndsIt)
{
    // The finger lifts 30 higher, still inside the field, yet this counts as a drag and opens
    // nothing.
    tap({300, 300}, {0, 30});
    EXPECT_FALSE(box->isOpen());
    tap({300, 300});
    tap({310, 300});
    EXPECT_EQ(happened(), "began ");
    tap({50, 900});
    EXPECT_EQ(happened(), "ended ");
    EXPECT_FALSE(Keyboard::shared().isOpen());

    EditBox& other = field(600);
    box->open();
    other.open();
    // Only the first field reports here: it began, and opening the other one ended it.
    EXPECT_EQ(happened(), "began ended ");
    Keyboard::shared().type("x");
    EXPECT_EQ(box->text() + "|" + other.text(), "|x");
    other.removeFromParent();
    EXPECT_FALSE(Keyboard::shared().isOpen());
}

TEST_F(EditBox_, takesWholeCharactersUpToTheMost)
{
    box->setMostCharacters(5);
    box->open();
    happened();
    Keyboard::shared().type("añ漢");
    // Three characters are there and five allowed, so 😀 and x fit and the rest is cut off. The y
    // after that changes nothing and is not reported.
    Keyboard::shared().type("😀xyz");
    EXPECT_EQ(box->text(), "añ漢😀x");
    Keyboard::shared().type("y");
    EXPECT_EQ(happened(), "changed changed ");
    for (int i = 0; i < 3; ++i) press("Backspace");
    EXPECT_EQ(box->text(), "añ");
    for (int i = 0; i < 3; ++i) press("Backspace");
    EXPECT_EQ(box->text(), "");
    // Six presses but five changes: the last Backspace finds the field empty. Characters go whole,
    // whatever their number of bytes.
    EXPECT_EQ(happened(), "changed changed changed changed changed ");
}

TEST_F(EditBox_, isEditedWithTheKeysOfAnyTextField)
{
    // In all these cases the cursor starts at the end, as open() leaves it: two steps left in "one
    // two" put the x before "wo". In the last case Home stops at the start of the wrapped line,
    // not of the text.
    const struct {
        const char *text, *keys, *result;
    } cases[] = {
        {"one two", "Left Left 'x", "one txwo"},
        {"one two", "Home Left Delete Right Backspace", "e two"},
        {"one two", "End Right Delete 'x", "one twox"},
        {"one two", "^Left ^Backspace Home ^Delete", ""},
        {"one two", "+Left +Left 'x", "one tx"},
        {"one two", "Home +Right +Right Left 'x", "xone two"}, // a selection is left at its side
        {"one two", "Home +^Right Right 'x", "onex two"},
        {"one two", "^A 'x", "x"},
        {"one two", "^A Backspace", ""},
        {"one two", "Home +^Right ^C End ^V", "one twoone"},
        {"one two", "Home +^Right ^X End ^V", " twoone"},
        {"añ漢", "+Left ^X Home ^V Delete", "漢ñ"},
        {"one\ntwo", "Up 'x", "onex\ntwo"},
        {"one\ntwo", "Left Up Up Down Home 'x", "one\nxtwo"},
        {"one\ntwo", "^Home End Delete", "onetwo"},
        {"a word too long for a line", "Home 'x", "a word too long xfor a line"},
    };
    box->setManyLines(true);
    for (const auto& c : cases) {
        box->setText(c.text);
        box->open();
        press(c.keys);
        EXPECT_EQ(box->text(), c.result) << c.text << ": " << c.keys;
        box->close();
    }
}

TEST_F(EditBox_, oneLineTakesAPastedListAsOne)
{
    Keyboard::shared().copy("a\r\n\tb");
    box->open();
    press("^V");
    // The line break of two characters becomes one blank and the tab another.
    EXPECT_EQ(box->text(), "a  b");
}

TEST_F(EditBox_, theMousePlacesTheCursorAndSelects)
{
    // Text starts at 218 and a letter is 10 wide, so places can be given in letters: 3.2 is x =
    // 250 and puts the cursor after the third.
    constexpr float kStart = 218, kLetter = 10;
    auto drag = [&](float from, float to) {
        tap({kStart + from * kLetter, 300}, {(to - from) * kLetter, 0});
    };
    box->setText("another text");
    // Opening by touch also selects the text, so the letters typed next replace all of it.
    drag(3.2f, 3.2f); // opens it
    press("'abcdef");
    drag(3.2f, 3.2f);
    press("'x");
    EXPECT_EQ(box->text(), "abcxdef");
    // The ends snap to the nearest gap, 6 and 1, and may run backwards: "bcxde" is selected and
    // replaced by y.
    drag(5.9f, 1.1f);
    press("'y");
    EXPECT_EQ(box->text(), "ayf");
}

TEST_F(EditBox_, theReturnKeyEndsOneLineAndBreaksMany)
{
    box->open();
    press("Return");
    // On one line Return is reported before the field closes, and the text stays as it is.
    EXPECT_EQ(happened(), "began returned ended ");
    box->setManyLines(true);
    box->open();
    Keyboard::shared().type("a");
    press("Return");
    EXPECT_EQ(happened(), "began changed changed ");
    EXPECT_EQ(box->text(), "a\n");
}

TEST_F(EditBox_, showsThePlaceholderWhileEmpty)
{
    box->setPlaceholder("Your name");
    EXPECT_TRUE(box->placeholder().isVisible());
    box->setText("gehéim");
    EXPECT_FALSE(box->placeholder().isVisible());
}

TEST_F(EditBox_, keepsTheCursorInSight)
{
    std::string text;
    for (int i = 0; i < 30; ++i) text += "word ";
    // Carries the character's place from the label into the field and asks whether it lies in the
    // visible box. The text has 150 letters, too many for the field, so its start and end are
    // never in sight together.
    auto sees = [&](size_t character) {
        return Rect{0, 0, 200, 100}.contains(box->label().local() * box->label().place(character));
    };
    for (bool many : {false, true}) {
        box->setManyLines(many);
        box->setText(text);
        // A closed field shows the start of its text; opening it puts the cursor at the end and
        // the view follows.
        EXPECT_TRUE(sees(0) && !sees(text.size())) << many;
        box->open();
        EXPECT_TRUE(!sees(0) && sees(text.size())) << many;
        press("^Home");
        EXPECT_TRUE(sees(0) && !sees(text.size())) << many;
        box->close();
    }
}

} // namespace
