// Draws the sample boards in their light: draw-world [FOLDER], into build/pictures/ if nothing is said.

#include "tools/PictureStudio.h"
#include "tools/SampleWorld.h"

using namespace keepfront;

int main(int count, char** arguments) {
    for (const std::string name : {"board", "close", "placing"}) {
        PictureStudio studio(count, arguments);
        MakeSample(name);
        studio.Draw("world-" + name + ".png");
    }
}
