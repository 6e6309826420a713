/*
 * Turns a written score into one looping stereo stem for the asked layer. The form and its chords
 * are first laid out as a row of bars; each line of the layer then walks that row, and its pads,
 * patterns and melodies all end as single notes mixed into a dry buffer. That buffer is brought to
 * the line's loudness before it joins the stem and the send to the room, whose echo is added last.
 * Notes and echo that run past the end wrap to the start.
 */
#include "engine/audio/synth/Score.h"

#include "engine/audio/synth/Fog.h"
#include "engine/audio/synth/Loudness.h"
#include "engine/audio/synth/Recipe.h"

#include <sstream>

namespace keepfront::synth {

static std::vector<std::string> Words(const std::string& text) {
    std::istringstream stream(text);
    std::vector<std::string> words;
    for (std::string word; stream >> word;)
        if (word != "|") words.push_back(word);
    return words;
}

// "A2" gives "A", so numbered sections share the chords of their letters.
static std::string Letters(const std::string& name) {
    return name.substr(0, name.find_first_of("0123456789"));
}

// A score in D dorian: the white keys. Degree 1 is D4; 8 the D above, 0 the C below.
class Score {
public:
    // Each chord word is one bar: with the form "A1 B A2", two chords for A and one for B there
    // are five bars, 12.5 s at the default length. The arguments are kept by reference and have to
    // outlive the object.
    Score(const Json& score, const Json& materials, const Json& instruments, const IsUnwanted& isUnwanted)
        : score(score), materials(materials), instruments(instruments), isUnwanted(isUnwanted) {
        bar = score.value("bar", 2.5f);
        for (const std::string& section : Words(score.at("form")))
            for (const std::string& chord : Words(score.at("chords").at(Letters(section))))
                chords.push_back({section, ChordDegree(chord)});
    }

    Stereo Render(const std::string& layer) {
        const size_t length = size_t(chords.size() * bar * Rate);
        Stereo stem, room, dry;
        for (const auto& [name, line] : score.at("lines").items()) {
            if (line.value("layer", "calm") != layer || isUnwanted()) continue;
            dry.left.assign(length, 0), dry.right.assign(length, 0);
            Play(name, line, dry);
            known.clear();
            // The gain is taken from the finished line, so its loudest moment lands on the wanted
            // level: -12 dB measured and -18 wanted gives -6, about half.
            Scale(dry, Gain(line.at("loudness").get<float>() - float(LoudestMoment(dry))));
            stem.Add(dry.left, 0, 1, 0), stem.Add(dry.right, 0, 0, 1);
            const float send = Gain(line.value("room", -9.0f));
            room.Add(dry.left, 0, send, 0), room.Add(dry.right, 0, 0, send);
        }
        // A layer without lines leaves the stem empty. After a cancelled run the stem may be half
        // mixed and has no room.
        if (!stem.left.empty() && !isUnwanted()) AddRoom(stem, room);
        return stem;
    }

private:
    struct Bar {
        std::string section;
        int root;
    };
    const Json &score, &materials, &instruments;
    const IsUnwanted& isUnwanted;
    int notes = 0;
    // Rendered notes of the current line. The take is part of the key, so a repeated note keeps up
    // to three versions.
    std::map<std::tuple<const Json*, float, float, float, int>, Stereo> known;
    std::vector<Bar> chords;
    float bar = 2.5f;
    // The fixed seed repeats the same small deviations on each run. It must not be 0, since the
    // shifts in Noise would then stay at 0.
    Noise random{77};

    static int ChordDegree(const std::string& chord) { return (chord[0] - 'D' + 7) % 7; }  // D 0, E 1 ... C 6

    static float Pitch(int degree) {  // degree 0 is D4
        const int semitones[] = {0, 2, 3, 5, 7, 9, 10};
        // Integer division rounds towards zero, so negative degrees need their own formula to
        // round down: -1 gives octave -1 and index 6, two semitones below D4, which is C4.
        const int octave = degree >= 0 ? degree / 7 : -((6 - degree) / 7);
        return 293.665f * std::pow(2.0f, octave + semitones[degree - octave * 7] / 12.0f);
    }

    // The voices outlive the single bar, so a pad leads on from its last chord even after sections
    // in which the line is silent.
    void Play(const std::string& name, const Json& line, Stereo& out) {
        std::vector<int> voices;
        for (size_t i = 0; i < chords.size() && !isUnwanted(); i++) {
            const Bar& now = chords[i];
            if (line.contains("in") && !Has(line["in"], now.section)) continue;
            if (line.contains("pad")) PlayPad(line, i, voices, out);
            const bool last = i + 1 == chords.size() || chords[i + 1].section != now.section;
            if (line.contains("pattern"))
                PlaySteps(line, Words(line[last && line.contains("fill") ? "fill" : "pattern"]), now.root, i,
                          out);
            if (!line.contains("melody")) continue;
            const Json& melody = line["melody"];
            // A melody written for "A2" itself wins over the one shared by the A sections.
            const std::string key = melody.contains(now.section) ? now.section : Letters(now.section);
            if (!melody.contains(key)) continue;
            size_t first = i;
            while (first > 0 && chords[first - 1].section == now.section) first--;
            const std::vector<std::string> words = Words(melody[key]);
            const size_t bars = Words(score.at("chords").at(Letters(now.section))).size(),
                         steps = words.size() / bars;
            // The division above rounds down: 15 steps over 4 bars give 3, and 3 * 4 is not 15.
            if (steps * bars != words.size())
                throw std::runtime_error(name + ": the melody of " + key + " has " +
                                         std::to_string(words.size()) + " steps for " + std::to_string(bars) +
                                         " bars");
            // With 16 steps over 4 bars, the third bar starts at word 8.
            const auto begin = words.begin() + (i - first) * steps;
            std::vector<std::string> phrase(begin, begin + steps);
            // Takes in the holds that open the following bars, so a note rings on over the bar
            // line. Those bars skip the same holds and don't strike it again. Passing `steps`
            // along keeps the step length and the onsets to this bar.
            while (begin + phrase.size() < words.end() && begin[phrase.size()] == "-")
                phrase.push_back("-");  // held over the bar phrase
            // Root 0 makes melody degrees count from D, while pattern degrees count from the chord
            // of the bar.
            PlaySteps(line, phrase, 0, i, out, steps);
        }
    }

    static bool Has(const std::string& sections, const std::string& section) {
        for (const std::string& word : Words(sections))
            if (word == section || word == Letters(section)) return true;
        return false;
    }

    // "1 - . 5!": a degree, held, silent, accented. "5b" is half a tone lower: only the swarm has it.
    void PlaySteps(const Json& line, const std::vector<std::string>& steps, int root, size_t bar_,
                   Stereo& out, size_t inBar = 0) {
        const float step = bar / (inBar ? inBar : steps.size());
        const int octave = line.value("octave", 4);
        for (size_t i = 0; i < steps.size() && (!inBar || i < inBar); i++) {
            if (steps[i] == "-" || steps[i] == ".") continue;
            size_t end = i + 1;
            while (end < steps.size() && steps[end] == "-") end++;
            const float flat = steps[i].find('b') != std::string::npos ? std::pow(2.0f, -1 / 12.0f) : 1;
            const float accent = steps[i].find('!') != std::string::npos ? 1.0f : i == 0 ? 0.85f : 0.7f;
            // stoi stops at the first character that is no digit, so "5b!" reads as 5. Degree 1
            // over an A chord is Pitch(4), 440 Hz, and octave 4 leaves it there.
            const float pitch = Pitch(std::stoi(steps[i]) - 1 + root) * std::pow(2.0f, octave - 4) * flat;
            Put(line, pitch, bar_ * bar + i * step, (end - i) * step * line.value("legato", 0.95f), accent,
                out);
        }
    }

    // Each voice of the pad goes to the nearest tone of the next chord.
    void PlayPad(const Json& line, size_t i, std::vector<int>& voices, Stereo& out) {
        const int root = chords[i].root, size = line["pad"];
        std::vector<int> next;
        if (voices.empty()) {
            // Four entries, so a pad has at most four voices. Chords on A, B and C begin an octave
            // lower: A at -3 instead of 4.
            const int start[] = {0, 4, 7 + 2, 7 + 4};  // open: root, fifth, tenth
            for (int voice = 0; voice < size; voice++)
                next.push_back(root + start[voice] - (root > 3 ? 7 : 0));
        } else {
            std::vector<int> free;
            // The second modulo lifts negative remainders. Steps 0, 2 and 4 above the root are its
            // triad.
            for (int tone = -7; tone < 21; tone++)
                if (const int step = ((tone - root) % 7 + 7) % 7; step == 0 || step == 2 || step == 4)
                    free.push_back(tone);
            for (int voice : voices) {
                const auto nearest = std::min_element(free.begin(), free.end(), [&](int a, int b) {
                    // Doubling the distance leaves room for a tie-break: from 1, the tones 0 and 2
                    // cost 2 and 3, so the lower one wins.
                    return std::abs(a - voice) * 2 + (a > voice) < std::abs(b - voice) * 2 + (b > voice);
                });
                next.push_back(*nearest);
                // A taken tone is gone for the later voices, so two voices never merge into one.
                free.erase(nearest);
            }
            std::sort(next.begin(), next.end());
            // After the sort next[0] is the lowest voice. The whole chord moves by an octave and
            // keeps its shape; a lowest 3 becomes -4, which the second test leaves alone.
            if (next[0] > 2)
                for (int& tone : next) tone -= 7;  // it never wanders off
            if (next[0] < -5)
                for (int& tone : next) tone += 7;
        }
        voices = next;
        for (int tone : voices)
            Put(line, Pitch(tone) * std::pow(2.0f, line.value("octave", 4) - 4), i * bar, bar, 0.8f, out);
    }

    void Put(const Json& line, float pitch, float at, float length, float strength, Stereo& out) {
        const Json& recipe = instruments.at(line.at("sound").get<std::string>());
        // `transpose` is a ratio to the recipe's own pitch: 440 Hz over a home of "A3" is 2.
        // Without "home" it stays 1.
        const Note note{recipe.contains("home") ? pitch / Frequency(recipe["home"]) : 1, length, strength};
        // A note that came before is the same sound again, in one of three takes.
        const int take = notes++ % 3;
        const auto [found, fresh] = known.try_emplace({&recipe, pitch, length, strength, take});
        if (fresh) found->second = synth::Render(recipe, materials, note, 1000 + take);
        const Stereo& sound = found->second;
        // Drawn for each note, reused sound or not, so repeats still differ by up to 6 ms in time
        // and 8% in level.
        const float early = recipe.value("early", 0.0f), human = 0.006f * random.Next();
        const size_t size = out.left.size();
        // One whole loop is added before the cast, because an early first note has a negative
        // time: at 0 with `early` 0.01, a 20 s loop starts it near 19.99 s.
        const size_t start = size_t((at + human - early + size / Rate) * Rate) % size;
        const float level = strength * (1 + 0.08f * random.Next()), side = line.value("pan", 0.0f);
        // Equal power: the two squares add up to the same sum wherever `side` lies between -1 and
        // 1, the range the roots need.
        const float toLeft = level * std::sqrt(1 - side), toRight = level * std::sqrt(1 + side);
        for (size_t i = 0, place = start; i < sound.left.size(); i++, place++) {
            if (place == size) place = 0;  // what rings past the end rings on at the start
            out.left[place] += sound.left[i] * toLeft, out.right[place] += sound.right[i] * toRight;
        }
    }

    void AddRoom(Stereo& stem, const Stereo& send) {
        Fog fog(score.value("decay", 3.2f), 5200);
        // The output of this run-up is dropped; it only fills the fog, so the first bar already
        // carries the echo of the last. A loop shorter than four seconds is run through once.
        const size_t size = send.left.size(), before = std::min(size, size_t(4 * Rate));
        for (size_t i = 0; i < before + size; i++) {  // starts four seconds early, with the end of the loop
            const size_t place = (size - before + i) % size;
            float left = send.left[place], right = send.right[place];
            fog.Pass(left, right);
            if (i >= before) stem.left[place] += left, stem.right[place] += right;
        }
    }
};

Stereo RenderScore(const Json& score, const std::string& layer, const Json& materials,
                   const Json& instruments, const IsUnwanted& isUnwanted) {
    return Score(score, materials, instruments, isUnwanted).Render(layer);
}

// Counts bars as the constructor of Score does, so the result matches the length of the rendered
// stem.
float ScoreLength(const Json& score) {
    size_t bars = 0;
    for (const std::string& section : Words(score.at("form")))
        bars += Words(score.at("chords").at(Letters(section))).size();
    return bars * score.value("bar", 2.5f);
}

void CheckScore(const Json& score, const Json& instruments) {
    const auto fail = [](const std::string& text) { throw std::runtime_error(text); };
    const std::vector<std::string> form = Words(score.at("form"));
    for (const std::string& section : form)
        if (Words(score.at("chords").value(Letters(section), "")).empty())
            fail("section " + section + " has no chords");
    for (const auto& [name, line] : score.at("lines").items()) {
        const std::string sound = line.at("sound");
        if (!instruments.contains(sound)) fail(name + ": there is no instrument '" + sound + "'");
        if (!line.contains("loudness")) fail(name + ": no loudness");
        if (!line.contains("melody")) continue;
        for (const auto& [section, melody] : line["melody"].items()) {
            // This has to come before the bars are counted: a section found in the form is known
            // to have chords, so `bars` is not zero in the remainder below.
            if (std::ranges::none_of(form,
                                     [&](auto& one) { return one == section || Letters(one) == section; }))
                fail(name + ": no section is called " + section);
            const size_t bars = Words(score.at("chords").at(Letters(section))).size();
            const size_t steps = Words(melody).size();
            if (steps % bars)
                fail(fmt::format("{}: {} has {} steps for {} bars", name, section, steps, bars));
        }
    }
}

}  // namespace keepfront::synth
