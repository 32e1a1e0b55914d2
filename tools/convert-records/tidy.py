# Tidies the changed files after convert.py and calls.py: joins neighbouring Set() calls, writes `auto` where the value shows the type, and sorts the
# includes. Run tools/check-format --fix afterwards.
import re
import subprocess

changed = [f for f in subprocess.run(['git', 'diff', '--name-only', 'HEAD'], capture_output=True, text=True).stdout.split()
           if f.endswith(('.cpp', '.h')) and not f.startswith('src/rules/records/') and f != 'devserver/rows.h']

dump = '''local s = dofile "tools/schemas.lua" "data/schemas"; for tag, x in pairs(s) do print(tag .. " " .. table.concat(x.columns, " ")) end'''
schemas = [l.split()[1:] for l in subprocess.run(['luajit', '-e', dump], capture_output=True, text=True).stdout.split('\n') if l]
line = re.compile(r'^( *)([\w.>()*-]+?)(->|\.)Set\(\{(\.(\w+) = .*)\}\);$')
for file in changed:
    out = []
    for l in open(file).read().split('\n'):
        m, former = line.match(l), line.match(out[-1]) if out else None
        if m and former and m[1] == former[1] and m[2] == former[2] and not re.search(r'\b' + re.escape(m[2]) + r'\b', m[4]) and '(' not in m[2]:
            fields = [(re.match(r'\.(\w+)', f)[1], f) for f in re.split(r', (?=\.\w+ = )', former[4]) + [m[4]]]
            names = [n for n, _ in fields]
            fits = [s for s in schemas if all(n.rstrip('_') in s for n in names)]
            if len(set(names)) == len(names) and fits:
                fields.sort(key=lambda f: fits[0].index(f[0].rstrip('_')))
                out[-1] = '%s%s%sSet({%s});' % (m[1], m[2], m[3], ', '.join(f for _, f in fields)); continue
        out.append(l)
    new = '\n'.join(out)
    if new != open(file).read(): open(file, 'w').write(new)

for f in changed:
    s = o = open(f).read()
    s = re.sub(r'\bPtrTo<record::\w+>(&?) (\w+) (=|:) (?!nullptr;|\{)', r'auto\1 \2 \3 ', s)
    s = re.sub(r'\b(?<!<)record::\w+([&*]) (\w+) (=|:) (?!nullptr[;,)]|\{)', r'auto\1 \2 \3 ', s)
    if s != o: open(f, 'w').write(s)

for f in changed:
    s = open(f).read(); lines = s.split('\n')
    mine = [l for l in lines if re.match(r'#include "record/\w+\.h"$', l)]
    if not mine or f.startswith('src/rules/records/'): continue
    had = [i for i, l in enumerate(lines) if l in mine]
    lines = [l for l in lines if l not in mine]
    if had and had[0] < len(lines) and lines[had[0] - 1] == '' and lines[had[0]] == '': del lines[had[0]]
    # the last block of quoted includes that isn't only the file's own header
    blocks, i = [], 0
    while i < len(lines):
        if lines[i].startswith('#include "'):
            j = i
            while j < len(lines) and lines[j].startswith('#include "'): j += 1
            blocks.append((i, j)); i = j
        i += 1
    own = f.endswith('.cpp') and blocks and blocks[0][1] - blocks[0][0] == 1 and lines[blocks[0][0]].endswith('/' + f.split('/')[-1][:-4] + '.h"')
    rest = blocks[1:] if own else blocks
    for m in sorted(mine):
        if rest:
            a, b = rest[0]
            at = next((k for k in range(a, b) if lines[k] > m), b)
            lines.insert(at, m); rest[0] = (a, b + 1)
        elif own: lines[blocks[0][1]:blocks[0][1]] = ['', m]; rest = [(blocks[0][1] + 1, blocks[0][1] + 2)]
        else:
            last = max([k for k, l in enumerate(lines) if l.startswith('#include <') or l.startswith('#pragma once')])
            lines[last + 1:last + 1] = ['', m] if lines[last].startswith('#include') else [m]; rest = [(last + 1, last + 2)]
    if '\n'.join(lines) != s: open(f, 'w').write('\n'.join(lines))
