#pragma once

#include "Platform/Vantle/UnicodeString.h"

#include <istream>
#include <ostream>

namespace Vtl {

// Loads objects from a binary stream or stores them there. A class writes one Serialize for both ways. Damaged data, a
// stream error and the wrong direction are ERR_BAD_ARCHIVE with the archive's name.
class CArchive {
public:
    // The stream is lent. A file must be opened as binary.
    CArchive(std::istream& stream, const CUnicodeString& name);
    CArchive(std::ostream& stream, const CUnicodeString& name);

    bool IsLoading() const { return input != nullptr; }
    bool IsStoring() const { return output != nullptr; }
    const CUnicodeString& UnicodeName() const { return name; }

    // Writes the current version and returns it, or returns the version read, which the caller judges.
    int SerializeVersion(int currentVersion);

    void Read(void* buffer, int size); // in bytes
    CArchive& operator>>(int& value);
    CArchive& operator>>(unsigned& value);
    CArchive& operator>>(CUnicodeString& text);
    int ReadSmallValue();

    void Write(const void* buffer, int size);
    CArchive& operator<<(int value);
    CArchive& operator<<(unsigned value);
    CArchive& operator<<(const CUnicodeString& text);
    void WriteSmallValue(int value); // one byte from -127 to 127, else five

private:
    std::istream* input = nullptr;
    std::ostream* output = nullptr;
    const CUnicodeString name;
};

}
