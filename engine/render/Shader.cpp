#include "engine/render/Shader.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"

#include <sstream>

namespace keepfront {

std::unique_ptr<Shader> Shader::LoadAsset(const std::string& path) {
    std::string file = path + ".glsl";
    if (!std::filesystem::exists(Folders::Content() / "shaders" / file)) return nullptr;
    auto shader = std::make_unique<Shader>();
    shader->name = path;
    shader->Append(file, 0);
    return shader;
}

void Shader::Append(const std::string& file, int depth) {
    auto source = ReadFile(Folders::Content() / "shaders" / file);
    // The root has depth 0, so nine files can be nested and a tenth is refused; that also ends a
    // circle of includes.
    if (!source || depth > 8) {
        return Log::Error("shaders/{}: {}", file, source ? "includes itself" : "no such file");
    }
    // Taken before the push, this is the file's own index. A file included twice gets two numbers.
    size_t number = files.size();
    files.push_back("shaders/" + file);
    std::istringstream lines(*source);
    std::string line;
    text += fmt::format("#line 1 {}\n", number);
    for (int i = 1; std::getline(lines, line); i++) {
        if (line.starts_with("#include")) {
            size_t open = line.find('"'), close = line.rfind('"');
            // Without a pair of quotes the whole line serves as the name, and so turns up in the
            // error.
            Append(open < close ? line.substr(open + 1, close - open - 1) : line, depth + 1);
            text += fmt::format("#line {} {}\n", i + 1, number);
        } else {
            if (line.starts_with("#pragma")) Obey(line, fmt::format("shaders/{}:{}", file, i));
            text += line + '\n';
        }
    }
}

void Shader::Obey(const std::string& line, const std::string& place) {
    std::istringstream words(line);
    std::string pragma, subject, word;
    words >> pragma >> subject;
    // Keywords gather, while for the other subjects the last word wins.
    while (words >> word) {
        if (subject == "keywords") {
            keywords.push_back(word);
        } else if (subject == "queue") {
            queue = std::atoi(word.c_str());
        } else if (subject == "blend") {
            state.blend = word == "add"        ? Blend::Add
                          : word == "over"     ? Blend::Over
                          : word == "screen"   ? Blend::Screen
                          : word == "multiply" ? Blend::Multiply
                                               : Blend::Alpha;
        } else if (subject == "depth") {
            // Whatever word follows, depth is no longer written; "read" ends up with the usual
            // test, Less.
            state.writesDepth = false;
            state.test = word == "off"     ? DepthTest::Off
                         : word == "equal" ? DepthTest::Equal
                                           : DepthTest::Less;
        } else if (subject == "cull") {
            state.cull = word == "front" ? Cull::Front : Cull::None;
        } else {
            Log::Warning("{}: unknown pragma '{}'", place, subject);
        }
    }
}

}  // namespace keepfront
