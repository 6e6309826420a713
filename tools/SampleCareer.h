#pragma once

namespace keepfront {

// Somebody who has played for long: so large a part of all there is has he met, opened and reached. Starts
// the game, and ends when its title is open.
void BeginCareer(float share);

}  // namespace keepfront
