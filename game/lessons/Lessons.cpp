/*
 * Maps a round index to the lesson given in that round. Make builds a new lesson on each call and
 * hands it the callback that tells the flow the lesson is over.
 */
#include "game/lessons/Lessons.h"

#include "game/lessons/FtueRerollTutorialContext.h"
#include "game/lessons/FtueStartContext.h"
#include "game/lessons/FtueThreatTutorialContext.h"
#include "game/lessons/FtueWave1Context.h"
#include "game/lessons/FtueWave2Context.h"
#include "game/lessons/FtueWave5Context.h"
#include "game/lessons/FtueWrapUpContext.h"

namespace keepfront {

template <class Lesson>
static std::shared_ptr<IFtueContext> Make(void (*onComplete)() = FtueManager::OnStepComplete) {
    return std::make_shared<Lesson>(onComplete);
}

std::shared_ptr<IFtueContext> MakeLesson(int32_t roundIndex) {
    switch (roundIndex) {
        // The first lesson comes before round 0, so it sits at -1.
        case -1:
            return Make<FtueStartContext>();
        case 0:
            return Make<FtueWave1Context>();
        case 1:
            return Make<FtueWave2Context>();
        case 2:
            return Make<FtueThreatTutorialContext>();
        case 3:
            return Make<FtueRerollTutorialContext>();
        case 4:
            return Make<FtueWave5Context>();
        case 5:
            // The last lesson calls OnFtueFinished where the others call OnStepComplete.
            return Make<FtueWrapUpContext>(FtueManager::OnFtueFinished);
        default:
            // A round without a lesson yields null, so the caller has to check.
            return nullptr;
    }
}

}  // namespace keepfront
