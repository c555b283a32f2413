"""blender -b -P make.py -- <folder> [names]: writes the models named, or all, as <folder>/<name>.mdl."""
import sys
import time
from pathlib import Path

import bpy

HERE = Path(__file__).parent
sys.path.insert(0, str(HERE))
from kit import CAST, make                          # noqa: E402
from kit.mdl import save                            # noqa: E402

for family in sorted(HERE.glob('*.py')):
    if family.name not in ('make.py', 'sheet.py'):
        __import__(family.stem)

folder, *names = sys.argv[sys.argv.index('--') + 1:]
bpy.ops.wm.read_factory_settings(use_empty=True)
for name in names or CAST:
    if name not in CAST:
        sys.exit(f'No model is called {name}. There are: {", ".join(sorted(CAST))}')
    start, path = time.time(), Path(folder, name + '.mdl')
    triangles = save(make(name), path)
    print(f'{name}: {triangles} triangles, {path.stat().st_size // 1024} KB, {time.time() - start:.1f} s', flush=True)
