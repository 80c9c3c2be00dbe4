// Makes the films that the game shows as advertisements of its own, from its own pictures and sounds:
//
//   films [<name>…]        writes assets/films/<name>.webm; without names, all
//
// The `ffmpeg` command packs them. Nobody else needs it.

#include <cstdio>
#include <iostream>
#include <map>

#include "engine/movement/particles.h"
#include "engine/movement/state_machine.h"
#include "engine/movement/timeline.h"
#include "engine/storage/folders.h"
#include "engine/ui/canvas.h"
#include "engine/ui/picture.h"
#include "engine/ui/text.h"
#include "studio.h"
#include "table/card_faces.h"

using namespace engine;

namespace {

// Renders short scripted films frame by frame and pipes the raw pictures into ffmpeg, which adds
// the sounds. Each story is a function that puts pictures, cards and words on a Stage and pins
// their movements to seconds on a single timeline. Sounds are not played but noted with their
// times, and PackingCommand turns them into delayed inputs. Make has to run the story before it
// starts the packer, since the command needs the film's length and all of its sounds. Then it
// steps the engine by exactly one film frame for each picture.
constexpr Vector2 pixels{720, 1560};
// Used for the engine's step as well as for the rate told to ffmpeg; if the two differed, pictures
// and sounds would drift apart.
constexpr int framesPerSecond = 30;

// Where the cards of a trick lie, seen from the player, and where they come from.
struct Place {
  // Relative to the middle of the trick, unlike `from`, which is a position on the stage: south's
  // (0, -170) ends at (0, -300).
  Vector2 position;
  float turn;
  Vector2 from;
  // The card's scale at `from`; Lay always brings it to 1. North starts at 0.2 on the partner's
  // face, as if drawn out of it.
  float sizeThere = 1.25f;
};
constexpr Vector2 middle{0, -130}, partnersPlace{0, 430};
constexpr Place west{{-236, 0}, 9, {-900, 0}}, north{{0, 170}, -4, partnersPlace, 0.2f}, east{{236, 0}, -8, {900, -60}},
    south{{0, -170}, 3, {0, -1500}};

// A scene in which everything happens at its time, in seconds.
class Stage {
 public:
  explicit Stage(Engine& engine) : root_(engine.Scene().Root().AddChild("Stage")) {
    root_.Add<Canvas>();
    // Put first, so that everything else lies above it. Its size has the same proportions as the
    // film: 1080 to 2340 is 720 to 1560.
    Put("parts/surfaces/table", {}, {1080, 2340});
  }

  // Without a parent the object goes on the stage itself. The scene owns it, so the reference
  // stays good while the stage's scene lives.
  SceneObject& Put(const std::string& picture, Vector2 position, Vector2 size, SceneObject* parent = nullptr) {
    auto& object = (parent ? *parent : root_).AddChild(picture);
    object.SetRectInParent({.position = position, .size = size});
    object.Add<Picture>().sprite = Engine::Current().Graphics().Art().Get(picture);
    return object;
  }
  SceneObject& PutTemplate(const std::string& name, Vector2 position, Vector2 size) {
    auto& object = Instantiate(name, root_);
    object.SetRectInParent({.position = position, .size = size});
    return object;
  }
  SceneObject& PutCard(const std::string& name, Vector2 position) {
    auto& card = PutTemplate("GreetingCard", position, {320, 448});
    card.FindChild("Face")->Get<Picture>().sprite = Engine::Current().Graphics().Art().Get("cards/" + name);
    return card;
  }
  Text& Write(const std::string& words, Vector2 position, float size, SceneObject* parent = nullptr) {
    auto& object = (parent ? *parent : root_).AddChild(words);
    object.SetRectInParent({.position = position, .size = {960, 2.4f * size}});
    auto& text = object.Add<Text>();
    text.text = words;
    text.size = size;
    text.color = ColorFromText("cream").value();
    return text;
  }

  // Times count from the start of the film, so the calls may come in any order.
  void At(double time, Timeline::Item what) { timeline_->Insert(time, std::move(what)); }
  // Only notes the sound; it is heard first when ffmpeg mixes it in. The multimap sorts by time
  // and keeps two sounds of the same moment.
  void Ring(double time, const std::string& sound) { sounds.emplace(time, sound); }

  // What the film says.
  void Say(const std::string& words, double from, double to) {
    // `to` is when the words begin to fade, so they are gone a quarter of a second later. Words
    // said until 3 have left by 3.25, and the next ones can start at 3.3 in the same place.
    auto& text = Write(words, {0, 720}, 96);
    At(from, FadeTo(text, 1, 0.35f).From(0).With(Ease::OutCubic));
    At(from, MoveAnchoredTo(text.Object(), {0, 720}, 0.45f).From({0, 680}).With(Ease::OutCubic));
    At(to, FadeTo(text, 0, 0.25f));
  }
  // The partner sits across the table and lives with the player.
  StateMachine& PutPartner() {
    auto& face = PutTemplate("LastingFace", partnersPlace, {270, 270});
    face.FindChild("Head")->Get<Picture>().sprite = Engine::Current().Graphics().Art().Get("faces/head_rowan");
    return face.Get<StateMachine>();
  }
  void Feel(double time, StateMachine& face, const std::string& mood) {
    // Runs long after this call has returned, so the mood is copied, while the face lives on in
    // the scene.
    At(time, [&face, mood] { face.SetTrigger(mood); });
  }

  // ---- Cards
  SceneObject& Play(const std::string& name, const Place& place, double time) {
    auto& card = PutCard(name, place.from);
    // Starts 40 degrees short of its final turn, so that the card spins a little as Lay brings it
    // in.
    card.SetRotation({0, 0, place.turn - 40});
    card.SetScale(place.sizeThere);
    // Hidden until its time; north's card would otherwise wait in plain sight on the partner's
    // face.
    card.SetActive(false);
    At(time, [&card] { card.SetActive(true); });
    Lay(card, place, time, 0.42f);
    return card;
  }
  // The player's own come up first, so that one sees what will be played.
  SceneObject& Draw(const std::string& name, Vector2 position, double time) {
    // The stage reaches down to -1170, so the card starts out of sight.
    auto& card = PutCard(name, {position.x, -1600});
    // Leans cards outwards like a hand: x = -180 gives 4.5 degrees and x = 180 gives -4.5, while
    // one in the middle stands straight.
    card.SetRotation({0, 0, -position.x / 40});
    At(time, MoveAnchoredTo(card, position, 0.55f).With(Ease::OutCubic));
    Ring(time + 0.05, "card_deal");
    return card;
  }
  // Serves cards from Play and from Draw alike, because it gives only the goal and starts from
  // wherever the card is at that time.
  void Lay(SceneObject& card, const Place& place, double time, float seconds = 0.36f) {
    At(time, MoveAnchoredTo(card, middle + place.position, seconds).With(Ease::OutCubic));
    At(time, RotateTo(card, {0, 0, place.turn}, seconds).With(Ease::OutCubic));
    At(time, ScaleTo(card, 1, seconds).With(Ease::OutQuad));
    // A bit before the card comes to rest: with 0.36 seconds the sound follows 0.162 after the
    // start.
    Ring(time + seconds * 0.45, "card_play");
  }
  void Glow(SceneObject& card, double time) {
    auto& glow = Put("parts/surfaces/card_glow", {}, card.Size(), &card);
    // A child of the card, so it moves along with it, and sent to the back so that it shines from
    // behind the face.
    glow.MoveToBack();
    At(time, FadeTo(glow.Get<Picture>(), 1, 0.3f).From(0).With(Ease::OutCubic));
  }
  // The trick goes to whoever has won it.
  void Take(const std::vector<SceneObject*>& cards, Vector2 to, double time) {
    for (auto* card : cards) {
      // First all gather in the middle, then they leave together. The second movement starts at
      // 0.32, after the first has ended at 0.3, so two tweens never pull at one card's position.
      // The whole takes 0.77 seconds.
      At(time, MoveAnchoredTo(*card, middle, 0.3f).With(Ease::InOutCubic));
      At(time + 0.32, MoveAnchoredTo(*card, to, 0.45f).With(Ease::InCubic));
      At(time + 0.32, ScaleTo(*card, 0.8f, 0.45f));
    }
    Ring(time + 0.2, "trick_take");
  }
  // InBack swells the object slightly before it shrinks to nothing.
  void Leave(SceneObject& object, double time) { At(time, ScaleTo(object, 0, 0.35f).With(Ease::InBack)); }
  // The name of the game is what stays.
  void End(double time) {
    auto& pool = Put("parts/surfaces/glow", {0, 60}, {1300, 900}).Get<Picture>();
    pool.color = ColorFromText("lamplight").value();
    auto& name = Put("screens/pictures/wordmark", {0, 90}, {820, 205}).Get<Picture>();
    auto& line = Write("An evening at a good table", {0, -90}, 54);
    At(time, FadeTo(pool, 0.3f, 1).From(0).With(Ease::OutSine));
    At(time, FadeTo(name, 1, 0.5f).From(0).With(Ease::OutCubic));
    At(time, ScaleTo(name.Object(), 1, 0.8f).From({0.86f, 0.86f, 1}).With(Ease::OutCubic));
    At(time + 0.5, FadeTo(line, 1, 0.6f).From(0).With(Ease::OutCubic));
    Ring(time, "game_start");
    // Each story must call End, since this is the only place that sets the length; without it Make
    // would write no frame. The last line is complete after 1.1 seconds, which leaves 1.5 to read
    // it.
    length = time + 2.6;
  }
  void Begin() { timeline_->Play(); }

  std::multimap<double, std::string> sounds;
  double length = 0;

 private:
  SceneObject& root_;
  TimelinePtr timeline_ = MakeTimeline();
};

// ---- The stories

void ATrickWellPlayed(Stage& stage) {
  auto& partner = stage.PutPartner();
  stage.Say("Three high diamonds.", 0.2, 3);
  auto& king = stage.Play("king_of_diamonds", west, 0.5);
  auto& queen = stage.Play("queen_of_diamonds", north, 1.1);
  auto& ace = stage.Play("ace_of_diamonds", east, 1.7);
  stage.Feel(2.1, partner, "Skeptical");

  // Arrives at 3.35 and rests in view until it is laid at 3.9, time enough to read the card
  // together with the words.
  auto& two = stage.Draw("2_of_spades", {0, -760}, 2.8);
  stage.Say("One little spade.", 3.3, 5.5);
  stage.Lay(two, south, 3.9);
  stage.Glow(two, 4.15);
  // The beaten cards shake as the spade comes down; it is laid at 3.9 and lands at 4.26.
  for (auto* card : {&king, &ace, &queen}) stage.At(4.1, PunchScale(*card, {0.05f, 0.05f, 0}, 0.4f, 5));
  stage.Ring(4.05, "spades_broken");
  stage.Feel(4.3, partner, "Excited");
  // Down to the player, who has won. The cards are gone at 6.07 and the partner at 5.95, so the
  // stage is empty for the ending at 6.1.
  stage.Take({&king, &queen, &ace, &two}, {0, -1600}, 5.3);
  stage.Leave(partner.Object(), 5.6);
  stage.End(6.1);
}

void ANilCovered(Stage& stage) {
  auto& partner = stage.PutPartner();
  // Hangs beside the partner's face, at (190, 350), and has to be sent away by itself at the end,
  // as it is no child of the face.
  auto& nil = stage.Put("parts/surfaces/soft_pill", partnersPlace + Vector2{190, -80}, {150, 84});
  nil.Get<Picture>().color = ColorFromText("good").value();
  stage.Write("Nil", {}, 54, &nil).color = ColorFromText("night").value();
  stage.At(0.5, ScaleTo(nil, 1, 0.4f).From({0, 0, 1}).With(Ease::OutBack));
  stage.Ring(0.5, "bid_bubble");
  stage.Say("Your partner bids nil.", 0.2, 3.1);

  auto& seven = stage.Play("7_of_hearts", west, 1.1);
  auto& nine = stage.Play("9_of_hearts", north, 1.7);
  stage.Feel(2.1, partner, "Sad");
  auto& four = stage.Play("4_of_hearts", east, 2.4);

  auto& king = stage.Draw("king_of_hearts", {0, -760}, 3);
  stage.Say("You cover them.", 3.5, 5.6);
  // The king beats the partner's nine, so the partner takes no trick and the nil holds.
  stage.Lay(king, south, 4.1);
  stage.Glow(king, 4.35);
  stage.Feel(4.4, partner, "StarEyes");
  stage.Ring(4.4, "reward");
  stage.Take({&seven, &nine, &four, &king}, {0, -1600}, 5.4);
  stage.Leave(partner.Object(), 5.7);
  stage.Leave(nil, 5.7);
  stage.End(6.2);
}

void ABagAvoided(Stage& stage) {
  auto& partner = stage.PutPartner();
  // Begins above the upper edge, which is at 1170, and drops in beside the partner.
  auto& bag = stage.Put("parts/rewards/sandbag", {320, 1400}, {230, 230});
  stage.At(0.3, MoveAnchoredTo(bag, {320, 440}, 0.7f).With(Ease::OutBack));
  stage.Say("Four bid, four taken.", 0.2, 3.6);
  auto& eight = stage.Play("8_of_clubs", west, 0.8);
  auto& five = stage.Play("5_of_clubs", north, 1.2);
  auto& queen = stage.Play("queen_of_clubs", east, 1.6);

  auto& king = stage.Draw("king_of_clubs", {-180, -830}, 1.9);
  auto& three = stage.Draw("3_of_clubs", {180, -830}, 2);
  // The king would win, and the bag grows.
  stage.At(2.7, MoveAnchoredTo(king, {-180, -700}, 0.35f).With(Ease::OutCubic));
  // Shows what would happen if the king were played: the bag swells and tilts while the king is
  // lifted. At 3.5 all three movements are taken back, before the three is laid at 4.1.
  stage.At(2.7, ScaleTo(bag, 1.4f, 0.5f).With(Ease::OutBack));
  stage.At(2.7, RotateTo(bag, {0, 0, -10}, 0.5f).With(Ease::OutBack));
  stage.Feel(2.8, partner, "Skeptical");
  stage.Ring(2.75, "error_soft");
  stage.At(3.5, MoveAnchoredTo(king, {-180, -830}, 0.3f).With(Ease::InOutCubic));
  stage.At(3.5, ScaleTo(bag, 1, 0.4f).With(Ease::InOutCubic));
  stage.At(3.5, RotateTo(bag, {}, 0.4f).With(Ease::InOutCubic));

  stage.Say("So let them have this one.", 3.8, 5.7);
  stage.Lay(three, south, 4.1);
  stage.Feel(4.5, partner, "Excited");
  // Off to the right, where the queen came from, because east wins this trick. The king is not
  // among the cards; it leaves downwards on its own at 5.4.
  stage.Take({&eight, &five, &queen, &three}, {1000, -130}, 5);
  stage.At(4.9, MoveAnchoredTo(bag, {320, 1500}, 0.6f).With(Ease::InBack));
  stage.At(5.4, MoveAnchoredTo(king, {-180, -1600}, 0.4f).With(Ease::InCubic));
  stage.Leave(partner.Object(), 5.6);
  stage.End(6.1);
}

// The key is the word on the command line and the name of the file as well.
const std::map<std::string, void (*)(Stage&)> stories{
    {"a_trick_well_played", &ATrickWellPlayed}, {"a_nil_covered", &ANilCovered}, {"a_bag_avoided", &ABagAvoided}};

// ---- Packing

// Takes the pictures one after the other, and the sounds from their files.
std::string PackingCommand(const Stage& stage, const std::string& file) {
  const auto folder = Folders::Find("velmor").sounds.string();
  const auto length = std::to_string(stage.length);
  std::string inputs, delays, mixed;
  // Input 0 is the stream of pictures, so the sounds count from 1.
  int number = 0;
  for (const auto& [time, sound] : stage.sounds) {
    const auto input = std::to_string(++number);
    inputs += " -i '" + folder + "/" + sound + ".wav'";
    // Delays are in milliseconds: a first sound at 0.5 seconds gives "[1]adelay=500:all=1[s1];".
    delays += "[" + input + "]adelay=" + std::to_string(int(time * 1000)) + ":all=1[s" + input + "];";
    mixed += "[s" + input + "]";
  }
  // The size, the rate and the rgba format must match what Make writes, as raw video has no
  // header. normalize=0 keeps each sound as loud as its file, and the limiter catches the peaks
  // where several meet. apad and atrim make the sound exactly as long as the film. The conversion
  // to bt709 and the colorspace mark belong together, so that players show the right colours.
  return "ffmpeg -y -loglevel error -f rawvideo -pixel_format rgba -video_size " + std::to_string(int(pixels.x)) + "x" +
         std::to_string(int(pixels.y)) + " -framerate " + std::to_string(framesPerSecond) + " -i -" + inputs +
         " -filter_complex '" + delays + mixed + "amix=inputs=" + std::to_string(number) +
         ":normalize=0,alimiter=limit=0.9,apad,atrim=0:" + length +
         "[sound];[0]scale=out_color_matrix=bt709,format=yuv420p[pictures]' -map '[pictures]' -map '[sound]'" +
         " -c:v libvpx-vp9 -crf 33 -b:v 0 -colorspace bt709 -cpu-used 1 -row-mt 1 -threads 4 -g 300" +
         " -c:a libopus -b:a 64k -fflags +bitexact '" + file + "'";
}

void Make(const Studio& studio, const std::string& name) {
  Engine engine(studio.EngineOptions());
  // Before the story, whose cards look up their pictures at once.
  table::AddCardFaces(engine.Graphics().Art(), engine.Assets() / "art");
  Stage stage(engine);
  // An unknown name throws here, before any packer has started.
  stories.at(name)(stage);
  // Gives the new objects a frame of their own before the timeline begins.
  engine.Step();
  stage.Begin();
  const auto file = "assets/films/" + name + ".webm";
  // pclose runs when Make returns; it closes the pipe, which tells ffmpeg that the film is over,
  // and waits until it has finished writing.
  const std::unique_ptr<FILE, int (*)(FILE*)> packer(popen(PackingCommand(stage, file).c_str(), "w"), &pclose);
  // A film of 8.8 seconds has 264 frames. Each advances the scene by a thirtieth of a second
  // however long the drawing takes, so a slow machine makes the same film.
  for (int frame = 0; frame < int(stage.length * framesPerSecond); ++frame) {
    engine.Step(1.0 / framesPerSecond);
    const auto picture = engine.Capture();
    std::fwrite(picture.pixels.data(), sizeof picture.pixels[0], picture.pixels.size(), packer.get());
  }
  std::cout << file << ", " << stage.length << " s" << std::endl;
}

}  // namespace

int main(int count, char** arguments) try {
  Studio studio(count, arguments);
  // Replaces any size from the command line, because ffmpeg is told this one.
  studio.pixels = pixels;
  std::filesystem::create_directories("assets/films");
  // The map is sorted, so without names the films are made in alphabetical order.
  if (studio.words.empty())
    for (const auto& [name, story] : stories) studio.words.push_back(name);
  // Each film gets an engine of its own. An error ends the run, and the films finished before it
  // remain.
  for (const auto& name : studio.words) Make(studio, name);
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
