#include "Platform/Vantle/Archive.h"

#include "Platform/Vantle/Errors.h"

// Numbers are little-endian, four bytes each. A small value takes one signed byte; -128 says that four more follow.
// A text is its length as a small value and two bytes for each unit.

namespace Vtl {

namespace {

const signed char longValueFollows = -128;

}

CArchive::CArchive(std::istream& stream, const CUnicodeString& name) : input(&stream), name(name) {}

CArchive::CArchive(std::ostream& stream, const CUnicodeString& name) : output(&stream), name(name) {}

int CArchive::SerializeVersion(int currentVersion)
{
    if (IsStoring())
        *this << currentVersion;
    else
        *this >> currentVersion;
    return currentVersion;
}

void CArchive::Read(void* buffer, int size)
{
    if (!input || !input->read(static_cast<char*>(buffer), size))
        GenerateCheck(ERR_BAD_ARCHIVE, name);
}

CArchive& CArchive::operator>>(int& value)
{
    unsigned bits = 0;
    *this >> bits;
    value = static_cast<int>(bits);
    return *this;
}

CArchive& CArchive::operator>>(unsigned& value)
{
    unsigned char bytes[4];
    Read(bytes, sizeof(bytes));
    value = bytes[0] | bytes[1] << 8 | bytes[2] << 16 | static_cast<unsigned>(bytes[3]) << 24;
    return *this;
}

CArchive& CArchive::operator>>(CUnicodeString& text)
{
    const int length = ReadSmallValue();
    if (length < 0)
        GenerateCheck(ERR_BAD_ARCHIVE, name);
    text.clear();
    for (int i = 0; i < length; ++i) { // unit by unit: a damaged length must not allocate gigabytes
        unsigned char bytes[2];
        Read(bytes, sizeof(bytes));
        text += static_cast<char16_t>(bytes[0] | bytes[1] << 8);
    }
    return *this;
}

int CArchive::ReadSmallValue()
{
    signed char byte = 0;
    Read(&byte, sizeof(byte));
    int value = byte;
    if (byte == longValueFollows)
        *this >> value;
    return value;
}

void CArchive::Write(const void* buffer, int size)
{
    if (!output || !output->write(static_cast<const char*>(buffer), size))
        GenerateCheck(ERR_BAD_ARCHIVE, name);
}

CArchive& CArchive::operator<<(int value)
{
    return *this << static_cast<unsigned>(value);
}

CArchive& CArchive::operator<<(unsigned value)
{
    unsigned char bytes[4];
    for (int i = 0; i < 4; ++i)
        bytes[i] = static_cast<unsigned char>(value >> 8 * i);
    Write(bytes, sizeof(bytes));
    return *this;
}

CArchive& CArchive::operator<<(const CUnicodeString& text)
{
    WriteSmallValue(static_cast<int>(text.size()));
    for (const char16_t unit : text) {
        const unsigned char bytes[] = {static_cast<unsigned char>(unit), static_cast<unsigned char>(unit >> 8)};
        Write(bytes, sizeof(bytes));
    }
    return *this;
}

void CArchive::WriteSmallValue(int value)
{
    const bool isShort = value >= -127 && value <= 127;
    const signed char byte = isShort ? static_cast<signed char>(value) : longValueFollows;
    Write(&byte, sizeof(byte));
    if (!isShort)
        *this << value;
}

}
