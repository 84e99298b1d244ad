#pragma once

#include "Platform/Vantle/UnicodeString.h"

#include <istream>
#include <ostream>

namespace Vtl {

class CArchive { // over a stream: a std::fstream or a std::stringstream
public:
    CArchive(std::istream& stream, const CUnicodeString& name); // loading
    CArchive(std::ostream& stream, const CUnicodeString& name); // storing
    bool IsLoading() const { return input != nullptr; }
    bool IsStoring() const { return output != nullptr; }
    const CUnicodeString& UnicodeName() const { return name; } // for ERR_BAD_ARCHIVE
    void Read(void* buffer, int size);
    void Write(const void* buffer, int size);
    int SerializeVersion(int currentVersion); // storing: writes and returns it; loading: what was read
    int ReadSmallValue();
    void WriteSmallValue(int value);
    CArchive& operator>>(int& value);
    CArchive& operator>>(unsigned& value);
    CArchive& operator>>(CUnicodeString& text);
    CArchive& operator<<(int value);
    CArchive& operator<<(unsigned value);
    CArchive& operator<<(const CUnicodeString& text);

private:
    std::istream* input = nullptr;
    std::ostream* output = nullptr;
    CUnicodeString name;
};

}
