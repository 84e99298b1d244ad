#pragma once

#include "Lines/LineDocumentModelObject.h"
#include "TableGrid/Structure/TableGridStructure.h"
#include "Text/Captions/Caption.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

namespace Velmora {

// The particulars of two parties in two columns of text, perhaps in a frame and cut into rows. Only above it there may
// be a caption, which its rectangle goes around, too.
class CRequisitesDocumentModelObject : public CDocumentModelObject, public ICaptionedDocumentModelObject {
public:
    // The middle is a vertical split point in the rectangle. Each column's lines lie on their side of it; else it is an
    // internal error.
    CRequisitesDocumentModelObject(const CSRect& rect, const Vtl::CPtr<CSplitPoint>& middle, CLineObjects leftLines,
        CLineObjects rightLines, const CPagePtr& source);

    const Vtl::CPtr<CSplitPoint>& GetMiddle() const { return middle; } // never null
    const CLineObjects& GetLeftLines() const { return leftLines; }
    const CLineObjects& GetRightLines() const { return rightLines; }
    // Both begin with the middle.
    CSRect GetLeftColumnRect() const;
    CSRect GetRightColumnRect() const;

    // By TSide; null where the frame is open.
    const std::array<Vtl::CPtr<CSplitPoint>, 4>& GetFrame() const { return frame; }
    void SetFrame(const CSeparatorsBox& box);
    const CSplitPoints& GetRowSplitPoints() const { return rowSplitPoints; }
    void SetRowSplitPoints(const CTableGridStructure& grid); // the drawn ones

private:
    void OnCaptionChanged() override;

    const CSRect textRect;
    const Vtl::CPtr<CSplitPoint> middle;
    const CLineObjects leftLines, rightLines;
    std::array<Vtl::CPtr<CSplitPoint>, 4> frame;
    CSplitPoints rowSplitPoints;
};

}
