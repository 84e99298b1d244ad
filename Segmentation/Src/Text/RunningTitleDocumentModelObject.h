#pragma once

#include "Lines/LineDocumentModelObject.h"

namespace Velmora {

// A header, a footer or a title along a side of the page. Its creator sets the rectangle, the flags and the qualities,
// adds the lines and calls Finish.
class CRunningTitleDocumentModelObject : public CDocumentModelObject {
public:
    static Vtl::CPtr<CRunningTitleDocumentModelObject> Create(const CPagePtr& source);

    bool IsInverted() const { return isInverted; }
    bool IsVertical() const { return isVertical; }
    CQuality GetQuality() const { return quality; }           // undefined unless set
    CQuality GetLinesQuality() const { return linesQuality; } // how surely its text was read; undefined if it wasn't
    // By GetBottom. Unless the title is finished: internal error.
    const CLineObjects& GetLines() const;

    void SetInverted(bool value) { isInverted = value; }
    void SetVertical(bool value) { isVertical = value; }
    void SetQuality(CQuality value) { quality = value; }
    void SetLinesQuality(CQuality value) { linesQuality = value; }
    // Afterwards the title is no longer finished.
    void AddLine(Vtl::CPtr<CLineDocumentModelObject> line);
    // Orders the lines and lets the rectangle grow around them. They must be as inverted and as vertical as the title.
    void Finish();

private:
    explicit CRunningTitleDocumentModelObject(const CPagePtr& source);

    bool isInverted = false, isVertical = false, isFinished = false;
    CQuality quality, linesQuality;
    CLineObjects lines;
};

using CRunningTitles = Vtl::CArray<Vtl::CPtr<CRunningTitleDocumentModelObject>>;

}
