/*
 * Plays a film in step with its sound, as a routine that goes on from frame to frame. A worker
 * opens the film, then a queue has workers unpack its pictures in batches. In each frame the
 * routine takes the sound's position and shows the latest picture that is due. The images go
 * round: shown ones return to the queue and travel with its next order as memory for new pictures.
 */
#include "engine/video/video_player.h"

#include <algorithm>
#include <deque>
#include <iterator>
#include <limits>
#include <optional>
#include <utility>

#include "base/waits.h"
#include "engine/engine.h"
#include "engine/video/film.h"

namespace engine {

namespace {

// Once the sound is over, each picture left counts as due, so the queue runs empty and the loop in
// Run ends.
constexpr double afterAll = std::numeric_limits<double>::infinity();

// The pictures of a film, which workers make a little ahead of their time.
class PictureQueue {
 public:
  explicit PictureQueue(std::shared_ptr<Film> film) : film_(std::move(film)) { Order(0); }

  // The first ones are there.
  bool IsReady() const { return coming_->IsCompleted(); }
  // The order of the tests matters: the film is asked only when no worker is moving on in it.
  bool IsAtEnd() const { return ready_.empty() && !coming_ && film_->IsAtEnd(); }

  // What is to be seen from now on; nothing if that hasn't changed.
  std::optional<FilmPicture> Take(double now) {
    if (coming_ && coming_->IsCompleted()) {
      std::ranges::move(*coming_->Result(), std::back_inserter(ready_));
      coming_.reset();
    }
    std::optional<FilmPicture> due;
    // With pictures at 0.00, 0.04 and 0.08 and now at 0.05, the first goes back unseen, the second
    // is returned, the third stays.
    for (; !ready_.empty() && ready_.front().time <= now; ready_.pop_front()) {
      if (due) GiveBack(std::move(due->image));
      due = std::move(ready_.front());
    }
    if (!coming_ && ready_.size() < enough && !film_->IsAtEnd()) Order(now);
    return due;
  }
  void GiveBack(Image shown) { spare_.push_back(std::move(shown)); }

 private:
  static constexpr std::size_t enough = 3;

  void Order(double now) {
    // The exchange leaves an empty list for images that come back meanwhile, and the worker's own
    // share of the film keeps it alive if the queue goes first.
    coming_ = base::RunOnWorker([film = film_, now, spare = std::exchange(spare_, {})]() mutable {
      return std::make_shared<std::vector<FilmPicture>>(film->MakePictures(now, std::move(spare)));
    });
  }

  std::shared_ptr<Film> film_;  // the worker's, as long as something is coming
  std::optional<base::Task<std::shared_ptr<std::vector<FilmPicture>>>> coming_;
  std::deque<FilmPicture> ready_;
  std::vector<Image> spare_;
};

}  // namespace

void VideoPlayer::Play() {
  Stop();
  target_->texture = nullptr;
  frame_ = -1;
  isPlaying_ = true;
  constexpr std::string_view scheme = "file://";
  run_ = StartRoutine(Run(url.starts_with(scheme) ? url.substr(scheme.size()) : url));
}

void VideoPlayer::Stop() {
  StopRoutine(run_);
  sound_.Stop();
  isPlaying_ = false;
}

base::Routine VideoPlayer::Run(std::string path) {
  std::string problem;
  try {
    const auto film = co_await base::RunOnWorker(
        [path, isSeen = Engine::Current().Display().IsSeen()] { return std::make_shared<Film>(path, isSeen); });
    PictureQueue pictures(film);
    const auto showAt = [&](double time) {
      auto picture = pictures.Take(time);
      if (!picture) return;
      Show(*picture);
      pictures.GiveBack(std::move(picture->image));
    };
    co_await base::Routine::Until([&] { return pictures.IsReady(); });
    sound_.SetGroup(base::Context::Current().Get<Audio>().Mixer().FindGroup(soundGroup));
    sound_.SetClip(film->Sound());
    sound_.Play();
    // A hair early, or rounding would make a film differ from one time to the next.
    const auto time = [&] { return sound_.IsPlaying() ? sound_.Position() + 1e-6 : afterAll; };
    for (; time() < film->Length() || !pictures.IsAtEnd(); co_await base::Routine::Frame()) showAt(time());
  } catch (const std::exception& error) {
    problem = error.what();
  }
  sound_.Stop();
  isPlaying_ = false;
  // Called outside the try block, so what a listener throws isn't taken for a fault of the film.
  problem.empty() ? ended() : failed(problem);
}

void VideoPlayer::Show(const FilmPicture& picture) {
  frame_ = picture.number;
  // A film that nobody sees comes without pixels: its pictures are counted, but nothing is drawn.
  if (picture.image.pixels.empty()) return;
  const auto size = picture.image.Size();
  if (!target_->texture || !(target_->texture->Size() == size)) {
    target_->texture = Engine::Current().Display().MakeTexture(picture.image.width, picture.image.height);
    target_->place = {0, 0, 1, 1};
    target_->size = size;
  }
  target_->texture->Write(0, 0, picture.image);
  Engine::Current().Refresh();
}

}  // namespace engine
