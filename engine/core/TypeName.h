#pragma once

#include <string>
#include <typeinfo>

namespace keepfront {

// A class's name with its namespace, and without.
std::string FullTypeName(const std::type_info& type);
std::string TypeName(const std::type_info& type);

}  // namespace keepfront
