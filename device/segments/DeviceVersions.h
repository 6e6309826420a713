#pragma once

#include "device/segments/SegmentedSettingsConfig.h"

namespace keepfront {

// Graphics chips of phones, one bit each; the last ones are groups of them.
ENUM(AndroidGPUVersion, Adreno690 = 1, Adreno685 = 2, Adreno680 = 4, Adreno675 = 8, Adreno660 = 16,
     Adreno650 = 32, Adreno642 = 64, Adreno640 = 128, Adreno630 = 256, Adreno620 = 2048, Adreno619 = 4096,
     Adreno618 = 8192, Adreno616 = 16384, Adreno540 = 32768, MaliG78 = 65536, MaliG77 = 131072,
     MaliG76 = 262144, MaliG72 = 524288, MaliG71 = 1048576, MaliG57 = 2097152, MaliT880 = 4194304,
     MaliT760 = 8388608, TegraX1 = 16777216, UnknownAdreno = 268435456, UnknownMali = 536870912,
     UnknownTegra = 1073741824, Unknown = -2147483647 - 1, AnyAdreno = 268499455, AnyMali = 553582592,
     AnyTegra = 1090519040, Any = -234882561)
ENUM(iOSGPUVersion, M1 = 1, A14 = 2, A12Z = 4, A12X = 8, U1 = 16, A13 = 32, A12 = 64, A11 = 128, A10X = 256,
     A9X = 512, A10 = 1024, A9 = 2048, UnknownASeries = 268435456, UnknownPowerVRSeries = 536870912,
     Unknown = 1073741824, AnyMSeries = 1, AnyASeries = 268439022, AnyUSeries = 16,
     AnyPowerVRSeries = 536874752, Any = 1879052287)

// Read from the words in which systems and graphics chips present themselves. Unknown when there is nothing
// to read.
struct OSVersionUtils {
    static AndroidAPIVersion GetAndroidOSVersion(std::string_view systemOsString);
    static iOSVersion GetiOSVersion(std::string_view systemOsString);
};
struct GPUVersionUtils {
    static AndroidGPUVersion GetAndroidGPUVersion(const std::string& graphicsDeviceName);
    static iOSGPUVersion GetIOSGPUVersion(const std::string& graphicsDeviceName);
    static std::string AllNames();  // of those for Android, as the log tells them
};

}  // namespace keepfront
