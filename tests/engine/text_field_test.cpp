// Typing: what a field takes, whom it asks, and when the keyboard closes.
#include "engine/text_field.h"

#include "tests/engine/engine_test.h"

using namespace engine;

namespace {

// Remembers every question, and refuses the one it is told to.
class Judge : public Node, public TextFieldDelegate {
public:
    static Judge* create() { return make<Judge>(); }

    // True means refuse: with refused set to "attach", attach() on the field fails.
    bool onTextFieldAttach(TextField*) override { return answer("attach"); }
    bool onTextFieldInsertText(TextField*, const XString& text) override {
        return answer("insert " + std::string(text));
    }
    // The size is in bytes, not characters: a deleted 币 is asked about as "delete 3".
    bool onTextFieldDeleteBackward(TextField*, int bytes) override {
        return answer("delete " + std::to_string(bytes));
    }
    bool onTextFieldDetach(TextField*) override { return answer("detach"); }
    // Reads the field itself, so the entry proves that the new text is already in place when this
    // call comes. The result of answer is dropped; there is nothing left to refuse.
    void afterTextFieldInsertText(TextField* field) override {
        answer("inserted " + std::string(field->getString()));
    }

    std::vector<std::string> asked;
    // The start of the questions to refuse. No question starts with "-", so by default everything
    // is allowed.
    std::string refused = "-";

private:
    // Notes the question before judging it, so refused ones are in the list too. The match is by
    // prefix: "insert" refuses "insert 铜" and any other text.
    bool answer(const std::string& question) {
        asked.push_back(question);
        return question.starts_with(refused);
    }
};

// Counts the texts that reach the virtual setter.
class CountingField : public TextField {
public:
    // Keeps the text and then hands it on; without the call to the base class the field itself
    // would never change.
    void setString(const XString& text) override {
        set.push_back(text);
        TextField::setString(text);
    }

    std::vector<XString> set;
};

struct TextFieldTest : EngineTest {
    // Both members are made before this body runs. The field hangs below the judge, so taking the
    // judge out of the scene takes the field off the stage as well.
    TextFieldTest() {
        scene->addChild(judge);
        judge->addChild(field);
        field->setDelegate(judge);
    }

    Judge* judge = Judge::create();
    CountingField* field = make<CountingField>("your name", TextStyle());
};

using Texts = std::vector<std::string>;

TEST_F(TextFieldTest, TypedTextGoesToTheFieldAndEscapeOnlyClosesTheKeyboard) {
    struct KeyLayer : Layer {
        // Counts the back keys that get past the text field.
        void backKeyPressed() override { ++keys; }
        int keys = 0;
    };
    auto* layer = make<KeyLayer>();
    layer->reportKeys(true);
    scene->addChild(layer);

    ASSERT_TRUE(field->attach());
    type("铜币");
    input().backspace();
    frame();
    backKey();
    EXPECT_FALSE(field->isAttached());
    EXPECT_EQ(layer->keys, 0);
    // Each change passes the whole new text through the setter, not the part that was typed or
    // deleted: first both characters, then the one that is left.
    EXPECT_EQ(field->set, (std::vector<XString>{"铜币", "铜"}));
    EXPECT_EQ(judge->asked, (Texts{"attach", "insert 铜币", "inserted 铜币", "delete 3", "detach"}));

    // The keyboard is closed by now, so the "x" reaches nobody, and the second back key goes on to
    // the layer.
    type("x");
    backKey();
    EXPECT_EQ(field->getString(), "铜");
    EXPECT_EQ(layer->keys, 1);
}

TEST_F(TextFieldTest, TheDelegateMayRefuseEverything) {
    judge->refused = "attach";
    EXPECT_FALSE(field->attach());
    // A new word replaces the old one, so attaching is allowed from here on and typing is refused.
    // In the same way "delete" below lets 币 in, but not out again.
    judge->refused = "insert";
    ASSERT_TRUE(field->attach());
    type("铜");
    EXPECT_EQ(field->getString(), "");
    judge->refused = "delete";
    type("币");
    field->deleteBackward();
    EXPECT_EQ(field->getString(), "币");

    judge->refused = "detach";
    // Enter asks the delegate before it closes the keyboard. The answer is no, so the field stays
    // attached.
    input().enter();
    frame();
    EXPECT_TRUE(field->isAttached());
    TextField* other = TextField::create("");
    EXPECT_FALSE(other->attach());  // there is one keyboard, and it stays where it is
    backKey();
    EXPECT_FALSE(field->isAttached()) << "the platform doesn't ask";
}

TEST_F(TextFieldTest, DeletingTakesWholeCharacters) {
    // One character of each UTF-8 length, 1, 2, 3 and 4 bytes, and at the end a lone lead byte
    // without its followers, which counts as a character of one byte.
    field->setString("aé铜\U00020000\xE9");
    EXPECT_EQ(field->countCharacters(), 5);
    // Six rounds for five characters: the last one deletes from an empty field. That changes
    // nothing, and the delegate isn't asked, hence five entries below.
    for (const char* left : {"aé铜\U00020000", "aé铜", "aé", "a", "", ""}) {
        field->deleteBackward();
        EXPECT_EQ(field->getString(), left);
    }
    EXPECT_EQ(judge->asked, (Texts{"delete 1", "delete 4", "delete 3", "delete 2", "delete 1"}));
}

TEST_F(TextFieldTest, AnEmptyFieldShowsItsPlaceholder) {
    constexpr Rgb kText{1, 2, 3}, kPlaceholder{4, 5, 6};
    field->setPosition({500, 500});
    field->setColor(kText);
    field->setPlaceholderColour(kPlaceholder);
    // "your name" has nine characters but draws 8 letters, as the blank draws nothing. A text
    // equal to the placeholder is shown in the placeholder's colour, yet getString still returns
    // it.
    struct {
        const char* text;
        size_t letters;
        Rgb colour;
    } cases[] = {
        {"", 8, kPlaceholder}, {"Lin", 3, kText}, {"your name", 8, kPlaceholder}, {"", 8, kPlaceholder}};
    for (const auto& c : cases) {
        field->setString(c.text);
        EXPECT_EQ(field->getString(), c.text);
        frame();
        ASSERT_EQ(drawn().size(), c.letters) << c.text;
        EXPECT_EQ(drawn()[0].corners[0].colour.rgb(), c.colour) << c.text;
    }
}

TEST_F(TextFieldTest, ThereIsOneKeyboard) {
    // Overrides nothing, so it takes no text. Its failed attach must leave the keyboard with the
    // field that has it.
    struct NoText : TextInputDelegate {
    } noText;
    TextField* other = TextField::create("");
    ASSERT_TRUE(other->attach());
    EXPECT_FALSE(noText.attach());
    EXPECT_TRUE(other->isAttached());
    // The other field has no delegate that could refuse, so the keyboard moves over at once.
    EXPECT_TRUE(field->attach());
    EXPECT_FALSE(other->isAttached());
    // It has lost the keyboard already, so there is nothing to detach.
    EXPECT_FALSE(other->detach());
    EXPECT_TRUE(field->detach());
}

TEST_F(TextFieldTest, TheKeyboardClosesWhenTheFieldLeavesTheStageOrDies) {
    judge->refused = "detach";
    ASSERT_TRUE(field->attach());
    // The judge is asked and says no, but a field that leaves the stage loses the keyboard all the
    // same, and without waiting for a frame.
    judge->removeFromParent(false);
    EXPECT_EQ(input().getTextReceiver(), nullptr);
    EXPECT_EQ(judge->asked.back(), "detach");

    // Nobody holds this field and it has no parent, so the next frame ends it while it is
    // attached.
    ASSERT_TRUE(TextField::create("")->attach());
    frame();
    EXPECT_EQ(input().getTextReceiver(), nullptr);
}

// The phone's input dialog knows the field by its number only, and answers late.
TEST_F(TextFieldTest, AHandleFindsItsFieldUntilThatIsGone) {
    int handle = field->getHandle();
    EXPECT_GT(handle, 0);
    EXPECT_EQ(TextField::find(handle), field);
    judge->removeFromParent();
    frame();
    EXPECT_EQ(TextField::find(handle), nullptr);
    for (int i = 0; i < 10; ++i) {
        // Numbers keep rising even though each of these fields is gone after its frame. A late
        // answer with an old number therefore can't hit a newer field.
        EXPECT_GT(TextField::create("")->getHandle(), handle);
        frame();
    }
    EXPECT_EQ(TextField::find(handle), nullptr);
    EXPECT_EQ(TextField::find(0), nullptr);
}

// A dialog that takes the text and drops the field at once.
TEST_F(TextFieldTest, TheDelegateMayEndTheFieldInItsAnswer) {
    struct Closing : Judge {
        bool onTextFieldInsertText(TextField* asking, const XString&) override {
            // Drops the last reference while the field is still in insertText. The call on asking
            // in the next line works only if insertText holds the field until the delegate has
            // answered.
            held = nullptr;
            asking->setString("shortened");
            return true;
        }
        Held<TextField> held = TextField::create("");
    };
    auto* dialog = make<Closing>();
    scene->addChild(dialog);
    // Lets go of what creation still held, so that held is the last reference to the field.
    frame();
    int handle = dialog->held->getHandle();
    dialog->held->setDelegate(dialog);
    ASSERT_TRUE(dialog->held->attach());
    dialog->held->insertText("much too long");
    EXPECT_EQ(TextField::find(handle), nullptr);
    EXPECT_EQ(input().getTextReceiver(), nullptr);
}

}  // namespace
