/*
 * Builds scene objects out of JSON templates and checks the result, the error texts, the limits on
 * size and the packing into bundles. The fixture registers the test components and their named
 * operations with the engine's type table and adds the template GoldButton, which several tests
 * nest in templates of their own. A test puts its texts into the engine's template store and then
 * instantiates one by name, so types and templates have to be known before an object is asked for.
 * Bundles are opened with a type table of their own instead, and their templates and pictures stay
 * out of the engine's stores.
 */
#include "engine/scene/templates.h"

#include "base/testing/temporary_folder.h"
#include "engine/scene/bundle.h"
#include "engine/storage/files.h"
#include "engine/testing/engine_test.h"
#include "engine/ui/picture.h"

namespace engine {
namespace {

struct Label : Component {
  std::string text;
  Color color;
  Typeface typeface{};
};
BOOST_DESCRIBE_STRUCT(Label, (Component), (text, color, typeface))

struct PushButton : Component {
  base::Event<> clicked;
  base::Event<bool> toggled;
};
BOOST_DESCRIBE_STRUCT(PushButton, (Component), (clicked, toggled))

class ICloseable {
 public:
  virtual ~ICloseable() = default;
  virtual void Close() = 0;
};

struct Popup : Component, ICloseable {
  struct Row {
    Ref<Label> label;
    int width = 0;
  };
  Ref<Label> title;
  std::vector<Ref<SceneObject>> panels;
  std::vector<Row> rows;
  Template next;
  std::string log;
  // Kept as a flag because the moment can't be checked afterwards: by the time Instantiate
  // returns, the title is bound in any case.
  bool sawTitleWhenCreated = false;

  void Created() override { sawTitleWhenCreated = title && title->text == "Leave?"; }
  void Close() override { log += "closed "; }
  void Show(const std::string& what) { log += "shows " + what + " "; }
  void Turn(bool on) { log += on ? "on " : "off "; }
};
// The log and the flag are left out of the description, so reflection doesn't see them. Row is
// described separately, without bases, because rows is a list of such structs.
BOOST_DESCRIBE_STRUCT(Popup::Row, (), (label, width))
BOOST_DESCRIBE_STRUCT(Popup, (Component), (title, panels, rows, next))

class TemplatesTest : public testing::EngineTest {
 protected:
  TemplatesTest() {
    auto& types = GetEngine().Types();
    types.Add<Label>("test.Label");
    types.Add<PushButton>("test.Button");
    // Show and Turn belong to this one type, while Close is registered for an interface and
    // reaches Popup because Popup derives from ICloseable.
    types.Add<Popup>("test.Popup", {{"Show", &Popup::Show}, {"Turn", &Popup::Turn}});
    types.AddOperations({{"Close", &ICloseable::Close}});
    Add("GoldButton", R"({"components": [{"type": "test.Button"}], "rect": {"size": [300, 120]}, "children": [
                          {"name": "Label", "components": [{"type": "test.Label", "text": "?"}]}]})");
  }
  void Add(const std::string& name, const std::string& text) { GetEngine().Templates().Add(name, text); }
  // Gives the message of a TemplateError, or "no error" if the text can be built. Exceptions of
  // other types pass through and fail the test.
  std::string ErrorOf(const std::string& text) {
    try {
      Make(text);
    } catch (const TemplateError& error) {
      return error.what();
    }
    return "no error";
  }
};

TEST_F(TemplatesTest, BuildsATreeWithReferencesAndBoundOperations) {
  // A path after "@" starts at the root of the template it is written in, and a bare "@" is that
  // root. So "@.Close" inside the nested button finds the Popup two levels up, while the keys of
  // "set" start at the nested object: "Label.text" is a field of its child, ".clicked" one of its
  // own.
  Add("LeavePopup", R"json({
    "components": [{"type": "test.Popup", "title": "@Panel/Title", "panels": ["@Panel", "@"], "next": "GoldButton",
                    "rows": [{"label": "@Panel/Yes/Label", "width": 3}]}],
    "children": [{"name": "Panel", "position": [1, 2, 3], "children": [
      {"name": "Title", "components": [{"type": "test.Label", "text": "Leave?", "color": "#FF0000"}]},
      {"name": "Yes", "template": "GoldButton", "rect": {"position": [5, 6]},
       "set": {"Label.text": "Yes", ".clicked": ["@.Close", "@.Show(rules)"], ".toggled": "@.Turn",
               "Label.active": false}}]}]})json");
  auto& root = Instantiate("LeavePopup", Root());
  EXPECT_EQ(root.Name(), "LeavePopup");
  auto& popup = root.Get<Popup>();
  // Created has to run after references are bound and the child's fields are filled, or the title
  // would be null or its text still empty.
  EXPECT_TRUE(popup.sawTitleWhenCreated);
  EXPECT_EQ(popup.title->color, Color(1, 0, 0));
  EXPECT_EQ(popup.panels.at(1), &root);
  EXPECT_EQ(popup.rows.at(0).label->text, "Yes");
  EXPECT_EQ(root.FindChild("Panel")->Position(), Vector3(1, 2, 3));

  auto& yes = *root.FindChild("Panel/Yes");
  EXPECT_EQ(yes.RectInParent().size, Vector2(300, 120)) << "what isn't set again stays";
  EXPECT_EQ(yes.AnchoredPosition(), Vector2(5, 6));
  EXPECT_FALSE(yes.FindChild("Label")->IsActive());
  yes.Get<PushButton>().clicked();
  yes.Get<PushButton>().toggled(true);
  // The two operations of clicked run in the order of the list, Show with the argument written in
  // brackets. Turn has none written, so it gets the event's own value, true.
  EXPECT_EQ(popup.log, "closed shows rules on ");

  // The prototype has its references bound as well, but stays inactive.
  auto& prototype = Prototype("LeavePopup");
  EXPECT_EQ(prototype.Get<Popup>().title->text, "Leave?");
  EXPECT_FALSE(prototype.IsActive());
}

TEST_F(TemplatesTest, NamesTheFileAndThePathOfEveryMistake) {
  // Each text stands beside a part of the message it must cause. The place is given as the path of
  // the object, a dot and the field, as in "B/Title.text"; for the root the path is empty, which
  // leaves ".json: :" in the first case.
  const std::pair<std::string, std::string> cases[] = {
      {R"({"components": [{"type": "test.Nothing"}]})", ".json: : no component has the type \"test.Nothing\""},
      {R"({"children": [{"name": "A", "components": [{"type": "test.Label", "txt": ""}]}]})",
       ".json: A.txt: test.Label has no such field"},
      {R"({"children": [{"name": "A", "components": [{"type": "test.Label", "color": 3}]}]})", ".json: A.color: "},
      {R"({"components": [{"type": "test.Popup", "title": "@Nowhere"}]})", "\"@Nowhere\" leads to no object"},
      {R"({"components": [{"type": "test.Popup", "title": "@"}]})", "has no component of the type"},
      {R"({"components": [{"type": "test.Popup", "next": "Nothing"}]})", "no template is called \"Nothing\""},
      {R"({"components": [{"type": "test.Button", "clicked": "@.Jump"}]})", "has the operation Jump"},
      {R"({"children": [{"name": "B", "template": "GoldButton", "set": {"Title.text": ""}}]})",
       ".json: B/Title.text: leads to no object"},
      {R"({"rect": {"size": [1]}})", "rect.size: expected a list of 2 numbers"},
      {R"({"components": [{"type": "test.Label", "typeface": 7}]})", ".typeface: expected an enumerator, found 7"},
      {R"({"colour": 1})", "an object has no \"colour\""},
      {"{", ".json"},
  };
  for (const auto& [text, expected] : cases)
    EXPECT_NE(ErrorOf(text).find(expected), std::string::npos) << text << "\n" << ErrorOf(text);

  // Adding a template that contains itself succeeds; the circle has to be noticed when it is
  // instantiated, or building would never end.
  Add("Endless", R"({"children": [{"template": "Endless"}]})");
  EXPECT_THROW(Instantiate("Endless", Root()), TemplateError);
  EXPECT_THROW(Instantiate("../../secret", Root()), TemplateError);
  EXPECT_TRUE(Root().Children().empty()) << "nothing half-made remains";
  EXPECT_FALSE(GetEngine().Templates().Check().empty());
}

// Each of these is short, but they hold each other.
TEST_F(TemplatesTest, NoneCanGrowWithoutMeasure) {
  // ManyN holds two copies of the one before it, so it comes to 2^(N+1) - 1 objects: 2047 for
  // Many10, but 2,097,151 for Many20. DeepN is a plain chain of N templates. Adding them up to 200
  // must stay cheap, so nothing may be expanded before Instantiate.
  const auto named = [](const std::string& name) { return "{\"template\": \"" + name + "\"}"; };
  Add("Many0", "{}");
  Add("Deep0", "{}");
  for (int i = 0; i < 200; ++i) {
    const auto last = std::to_string(i), next = std::to_string(i + 1);
    Add("Many" + next, "{\"children\": [" + named("Many" + last) + ", " + named("Many" + last) + "]}");
    Add("Deep" + next, named("Deep" + last));
  }
  // One page with 100,000 letters is accepted, but Book refers to it 101 times, which makes over
  // ten million letters from a short text.
  Add("Page", R"({"components": [{"type": "test.Label", "text": ")" + std::string(100'000, 'a') + "\"}]}");
  std::string pages = named("Page");
  for (int i = 0; i < 100; ++i) pages += ", " + named("Page");
  Add("Book", "{\"children\": [" + pages + "]}");
  for (const char* name : {"Many20", "Deep200", "Book"}) EXPECT_THROW(Instantiate(name, Root()), TemplateError) << name;
  for (const char* name : {"Many10", "Deep20", "Page"}) Instantiate(name, Root());
}

TEST_F(TemplatesTest, ABundleBringsWhatOnlyItKnows) {
  const base::testing::TemporaryFolder folder;
  const auto winter = folder.Path() / "winter";
  WriteFile(winter / "Offer.json", R"({"components": [{"type": "engine.Picture", "sprite": "winter/snow"},
    {"type": "test.Popup"}], "children": [{"template": "Row"}]})");
  WriteFile(winter / "Row.json", R"({"components": [{"type": "test.Button", "clicked": "@.Press"}]})");
  WriteFile(winter / "Screen.json", R"({"components": [{"type": "test.Label"}]})");
  WriteFile(winter / "snow.svg", "<svg viewBox='0 0 20 10'><path d='M0 0H20V10H0Z'/></svg>");
  // The bundle takes its name from the folder, and pictures are called by folder and file name, as
  // in "winter/snow". Offer.json contains a line break, yet the packed text must be a single line.
  const auto packed = PackBundle(winter);
  EXPECT_EQ(packed.name, "winter");
  EXPECT_EQ(packed.hash, HashOfBundle(packed.text));
  EXPECT_EQ(packed.text.find('\n'), std::string::npos);

  // This table decides what the bundle may use. Label is missing, so Screen can't be built, and
  // Press exists here though the engine's own table has no such operation.
  ComponentTypes types;
  types.Add<Picture>("engine.Picture");
  types.Add<Popup>("test.Popup");
  types.Add<PushButton>("test.Button", {{"Press", &PushButton::Destroy}});
  auto bundle = OpenBundle(packed.text, types);
  auto& offer = bundle->Instantiate("Offer", Root());
  EXPECT_EQ(offer.Get<Picture>().sprite->size, (Vector2{20, 10}));
  // Press is bound to Destroy, so the button removes itself, and its absence proves that the
  // operation ran. The "@" in Row.json means Row's own root, even when Offer nests it.
  offer.FindChild("Row")->Get<PushButton>().clicked();
  EXPECT_FALSE(offer.FindChild("Row")->Find<PushButton>()) << "an operation that the game doesn't know";
  EXPECT_THROW(bundle->Instantiate("Screen", Root()), TemplateError) << "a component that isn't for bundles";
  EXPECT_FALSE(GetEngine().Templates().Has("Offer") || GetEngine().Graphics().Art().Has("winter/snow"));

  bundle.reset();
  Step();
  EXPECT_TRUE(offer.Get<Picture>().sprite->texture) << "copies stay whole";
  // Nine drawings of 1080 by 1920 come to 18,662,400 pixels together. The other texts are empty,
  // of the wrong JSON kind, without the two expected parts, or hold a picture that can't be used.
  std::string album = R"({"templates": {}, "pictures": {)";
  for (int i = 0; i < 9; ++i) album += '"' + std::to_string(i) + R"(": "<svg viewBox='0 0 1080 1920'></svg>", )";
  for (const std::string& text :
       {std::string(), std::string("[]"), std::string("{}"), album + R"("a": ""}})",
        std::string(R"({"templates": {}, "pictures": {"a": "no drawing"}})"),
        std::string(R"({"templates": {}, "pictures": {"a": "<svg viewBox='0 0 9999 1'></svg>"}})")})
    EXPECT_THROW(OpenBundle(text, types), TemplateError) << text;
}

TEST_F(TemplatesTest, DeliversMessagesByName) {
  auto& popup = Make(R"({"name": "Helper", "components": [{"type": "test.Popup"}]})").Get<Popup>();
  // A message waits for the next Step, and one to a name that nobody bears is dropped without an
  // error.
  GetEngine().SendMessage("Helper", "Show", "news");
  GetEngine().SendMessage("Nobody", "Show", "news");
  EXPECT_EQ(popup.log, "") << "never inside the call";
  Step();
  EXPECT_EQ(popup.log, "shows news ");
}

// Every template that the program has; those of higher rooms are checked where their components are known.
TEST_F(TemplatesTest, StaysSmallEnoughToMakeManyTimes) {
  // Each copy brings one Label, so exactly 100 must be found. The copies all bear the template's
  // name, which siblings may share.
  for (int i = 0; i < 100; ++i) Instantiate("GoldButton", Root());
  EXPECT_EQ(Root().FindAllBelow<Label>().size(), 100u);
}

}  // namespace
}  // namespace engine
