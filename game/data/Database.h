#pragma once

#include <string>
#include <vector>

namespace keepfront {

// What designers write, read from content/ when it is first asked for. Definitions are found by their ids,
// keep their addresses, and nobody changes them during a run.
class Database {
public:
    // Nothing when there is none of this id.
    template <class T>
    static const T* Find(const std::string& id);

    // Raises an error when there is none of this id.
    template <class T>
    static const T& Get(const std::string& id);

    // In the order of their catalogue.
    template <class T>
    static const std::vector<const T*>& All();

    // Those of which there is one.
    template <class T>
    static T& Settings();

    // What is wrong in the files: file, entry, field, and why. What could be read is there all the same.
    static const std::vector<std::string>& Mistakes();
};

}  // namespace keepfront
