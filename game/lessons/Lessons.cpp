#include "game/lessons/Lessons.h"

#include "game/lessons/FtueStartContext.h"
#include "game/lessons/FtueWave1Context.h"

namespace keepfront {

template <class Lesson>
static std::shared_ptr<IFtueContext> Make(void (*onComplete)() = FtueManager::OnStepComplete) {
    return std::make_shared<Lesson>(onComplete);
}

std::shared_ptr<IFtueContext> MakeLesson(int32_t roundIndex) {
    switch (roundIndex) {
        case -1:
            return Make<FtueStartContext>();
        case 0:
            return Make<FtueWave1Context>();
        default:
            return nullptr;
    }
}

}  // namespace keepfront
