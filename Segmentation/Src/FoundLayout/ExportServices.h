#pragma once

#include "Context/SessionArguments.h"
#include "Platform/Document/Layout.h"

namespace Velmora {

// What is left to do once found blocks became the host's: turned and inverted text is told, and the result is checked.
// The host's blocks are in source coordinates.
class CExportServices {
public:
    // The arguments are lent.
    explicit CExportServices(const CSessionArguments& session) : session(session) {}

    // Gives a new table the page's languages, and says what is still to be detected in its cells.
    void SetCellAnalysisParams(Corvaine::ITableBlock& table) const;

    // In the block and all inside it: the rotation of text where it is unknown, and what follows for tables.
    void DetectOrientationInBlocks(Corvaine::IBlock& block) const;
    // Inversion and rotation of each cell, as far as the table parameters ask for them. Rotation needs a recogniser.
    void DetectTableCellsOrientation(Corvaine::ITableBlock& table) const;

    // Whether the block and all inside it are fit for the host: each has a mode and a region that isn't empty, and
    // nothing about a text is left unknown.
    static bool IsValidBlock(Corvaine::IBlock& block);
    // The same for the root, whose region may be empty if it has no blocks.
    static bool IsValidLayout(const Corvaine::ILayout& layout);

private:
    bool shouldDetectCellsInversion() const;
    bool shouldDetectCellsOrientation() const;

    const CSessionArguments& session;
};

}
