// make_sounds FOLDER: writes the sounds of the quiz as WAV files. All of them are soft tones of one
// pentatonic scale, so that whichever are heard together go with each other and with the music.
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <iostream>
#include <numbers>
#include <vector>

#include "tools/write_file.h"

namespace {

constexpr int rate = 24000;

// MIDI numbers.
constexpr int c3 = 48, d3 = 50, e3 = 52, g3 = 55, a3 = 57, c4 = 60, d4 = 62, e4 = 64, g4 = 67;
constexpr int a4 = 69, c5 = 72, d5 = 74, e5 = 76, g5 = 79, c6 = 84;

struct Tone {
  double start;  // seconds
  int pitch;
  double length;
  double level = 1;
  bool swells = false;  // else it is struck

  double At(double time) const {
    const double angle = 2 * std::numbers::pi * 440 * std::exp2((pitch - a4) / 12.0) * time;
    const double done = time / length;
    if (swells) {
      return level * std::pow(std::sin(std::numbers::pi * done), 2) *
             (std::sin(angle) + 0.4 * std::sin(1.003 * angle) + 0.12 * std::sin(2 * angle));
    }
    constexpr double attack = 0.008;
    const double loudness = std::min(time / attack, 1.0) * std::exp(-4 * done) * (1 - done);
    return level * loudness *
           (std::sin(angle) + 0.25 * std::exp(-5 * done) * std::sin(2 * angle) +
            0.06 * std::exp(-12 * done) * std::sin(4 * angle));
  }
};

struct Sound {
  const char* name;
  double peak;  // of full scale
  std::vector<Tone> tones;
  double loop = 0;  // seconds; what rings beyond them goes on at the start, so there is no seam

  std::vector<double> Samples() const {
    double seconds = 0;
    for (const Tone& tone : tones) seconds = std::max(seconds, tone.start + tone.length);
    std::vector<double> samples(static_cast<size_t>(std::ceil((loop ? loop : seconds) * rate)));
    for (const Tone& tone : tones) {
      const auto first = static_cast<size_t>(tone.start * rate);
      for (int i = 0; i < tone.length * rate; ++i) {
        samples[(first + i) % samples.size()] += tone.At(static_cast<double>(i) / rate);
      }
    }
    const auto [low, high] = std::ranges::minmax(samples);
    for (double& sample : samples) sample *= peak / std::max(-low, high);
    return samples;
  }
};

// Four chords that flow into each other, with a few bells above them.
Sound Music() {
  constexpr double bar = 6;
  const std::vector<int> chords[] = {{c3, g3, e4}, {e3, a3, c4}, {d3, a3, d4}, {g3, d4, g4}};
  const std::vector<int> bells[] = {{g4, c5, e5}, {c5, a4}, {d5, a4, e5}, {d5, g4}};
  Sound music{"music", 0.3, {}, bar * std::size(chords)};
  for (size_t i = 0; i < std::size(chords); ++i) {
    double time = bar * static_cast<double>(i);
    for (const int pitch : chords[i]) music.tones.push_back({time, pitch, 2 * bar, 0.4, true});
    time += bar / 2;
    for (const int pitch : bells[i]) music.tones.push_back({time += bar / 4, pitch, 4, 0.45});
  }
  return music;
}

std::vector<Sound> Sounds() {
  return {
      {"correct", 0.28, {{0, e5, 0.5}, {0.09, c6, 0.8}}},
      {"incorrect", 0.24, {{0, e4, 0.35}, {0.14, a3, 0.6}}},
      {"answer-shown", 0.06, {{0, g5, 0.12}}},
      {"answer-hidden", 0.05, {{0, d5, 0.12}}},
      {"question", 0.1, {{0, g4, 0.6, 1, true}, {0.1, d5, 0.6, 0.6, true}}},
      {"start", 0.18, {{0, c4, 0.9}, {0.1, g4, 0.9}, {0.2, c5, 1.1}}},
      {"end", 0.18, {{0, c5, 0.8}, {0.12, g4, 0.8}, {0.24, c4, 1.1}}},
      {"exit", 0.15, {{0, g4, 0.4}, {0.1, d4, 0.6}}},
      // It is faded in, so its last tones are the ones that count.
      {"passed",
       0.3,
       {{0, c4, 3.2, 0.3, true},
        {0.3, g4, 1.2},
        {0.55, c5, 1.2},
        {0.8, e5, 1.2},
        {1.05, g5, 1.4},
        {1.4, c6, 2},
        {1.4, e5, 2, 0.6}}},
      {"failed", 0.2, {{0, a4, 0.9}, {0.25, g4, 0.9}, {0.5, e4, 1.4}, {0.5, a3, 1.4, 0.6}}},
      Music(),  // last, since the build takes its file for a sign that all are there
  };
}

// One channel of 16 bits.
void WriteWav(const std::filesystem::path& path, const std::vector<double>& samples) {
  std::string bytes;
  const auto number = [&](int64_t value, int size) {
    for (int i = 0; i < size; ++i) bytes += static_cast<char>(value >> 8 * i);
  };
  const int64_t size = 2 * std::ssize(samples);
  bytes += "RIFF";
  number(36 + size, 4);
  bytes += "WAVEfmt ";
  for (const auto [value, width] :
       {std::pair{16, 4}, {1, 2}, {1, 2}, {rate, 4}, {2 * rate, 4}, {2, 2}, {16, 2}}) {
    number(value, width);
  }
  bytes += "data";
  number(size, 4);
  for (const double sample : samples) number(std::lround(sample * INT16_MAX), 2);
  WriteFile(path, bytes);
}

}  // namespace

int main(int count, char** arguments) try {
  if (count != 2) throw std::runtime_error("usage: make_sounds FOLDER");
  const std::filesystem::path folder = arguments[1];
  for (const Sound& sound : Sounds()) {
    WriteWav(folder / (std::string(sound.name) + ".wav"), sound.Samples());
  }
} catch (const std::exception& failure) {
  std::cerr << failure.what() << "\n";
  return 1;
}
