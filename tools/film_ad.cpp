// Shows a film as the player meets it as an advertisement, without a display.
//
//   film_ad [<width>x<height>] [<language>] <film.webm> <folder>

#include <iostream>

#include "ads/direct/video_canvas.h"
#include "ads/register_components.h"
#include "film.h"
#include "studio.h"

int main(int count, char** arguments) {
  Studio studio(count, arguments);
  if (studio.words.size() != 2) {
    std::cerr << "film_ad [<width>x<height>] [<language>] <film.webm> <folder>\n";
    return 2;
  }
  studio.AddBars();
  engine::Engine engine(studio.EngineOptions());
  ads::RegisterComponents(engine.Types());
  Film film(engine, studio.words[1]);
  auto& canvas = engine::Instantiate("HalvesterAdsCanvas", engine.Scene().Root()).Get<ads::VideoCanvas>();
  canvas.Play(studio.words[0], 3);
  film.Shoot("ad_film", 0.75);
  film.Still("ad");
}
