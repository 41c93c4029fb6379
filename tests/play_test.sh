#!/usr/bin/env bash
# ./play keeps a player's game, whatever becomes of the folder that it is played from.
#
#   play_test.sh FOLDER      where the programs are
#
# Each project here has the scripts and builds in no time: its galvory is the real client, played by a script.
set -euo pipefail
programs=$1
source=$(cd "$(dirname "$0")/.." && pwd)
root=$(mktemp -d)
trap 'kill $(jobs -p) 2>/dev/null || true; rm -rf "$root"' EXIT
export HOME="$root/her home #1" LC_ALL=C
unset XDG_DATA_HOME
mkdir "$HOME"
data="$HOME/.local/share/galvory"
export programs data root   # for the projects' galvory

fail() {
  echo "$1" >&2
  exit 1
}

project() {   # project NAME: a new clone, and the current folder
  mkdir -p "$root/$1/config"
  cd "$root/$1"
  cp -r "$source/play" "$source/scripts" .
  cp "$source/config/galvory.conf" config
  ln -s "$source/assets" assets
  cat >CMakeLists.txt <<'END'
cmake_minimum_required(VERSION 3.25)
project(galvory NONE)
file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/bin)
add_custom_target(localserver ln -sf "$ENV{programs}/localserver" bin VERBATIM)
add_custom_target(galvory cp ${CMAKE_SOURCE_DIR}/galvory bin VERBATIM)
END
  cat >galvory <<'END'
#!/usr/bin/env bash
[ "$1" != --where ] || exec "$programs/galvory" --where
exec "$programs/drive" --data "$data" "$@" "$root/script"
END
  chmod +x galvory
}

play() {   # play SCRIPT: from the title on
  printf '%s\n' "wait Lang/btn_start_eng" "$1" >"$root/script"
  ./play >"$root/output" 2>&1
}

is_hers() {   # is_hers WHEN: she comes in without a question, and has what she had
  play 'tap Lang/btn_start_eng
    wait MainScr
    wait "7777"' || fail "$1 she doesn't find her game: $(cat "$root/output")"
}

# The players' files and the keys where they were until they came to the player's own data.
to_earlier_place() {
  mkdir -p build
  mv "$data"/localserver/accounts.txt{,.twin} build
  mv "$data/localserver/keys.txt" config
  rm -r "$data/localserver"
}

project first
play 'tap Lang/btn_start_eng
  wait 700
  tap Lang/btn_language_eng
  wait 700
  tap 800 680
  type "Anneliese"
  tap Pub/btn_tick_on
  wait MainScr
  wait "5000"' || fail "Nobody can begin: $(cat "$root/output")"
# The first line is the checksum, without which the file counts too.
sed -i -e 1d -e '/\tAnneliese\t/s/\t5000\t/\t7777\t/' "$data"/localserver/accounts.txt{,.twin}

to_earlier_place
mv "$root/first" "$root/moved"
cd "$root/moved"
# Somebody has opened the game from another clone meanwhile, and gone again without playing.
mkdir "$data/localserver"
grep -a $'\t123456789\t' build/accounts.txt >"$data/localserver/accounts.txt"
is_hers "After an update, in a moved folder,"
cp "$data"/localserver/accounts.txt* build   # as if the move had been cut off before its end
is_hers "After a move that was cut off"
! compgen -G "$data/localserver.*" || fail "Her own game counts as another one."
[ -z "$(find build -name 'accounts.txt*' -size +0)" ] || fail "Players are still in build/."

project "new clone"
is_hers "In a new clone"

# A copy plays its own code, not that of the folder it was made for.
cp -r "$root/moved" "$root/copy"
cd "$root/copy"
sed -i '2i echo "the copy"' galvory
play "" || true
grep -q "the copy" "$root/output" || fail "A copy plays another folder's code: $(cat "$root/output")"

# Where the build tools would misread the path, that is said first.
project "Anna's clone"
! ./play >"$root/output" 2>&1 || fail "It plays in a folder that the build tools misread."
grep -q "misread ' in a path" "$root/output" && [ ! -e build ] || fail "No word of the misread path: $(cat "$root/output")"

# Where another game was played before, hers stays, and that one can be had by changing names.
project "other clone"
mkdir build
printf 'player\t123456789\tanother game\nprogress\t123456789\t0\t20811\t1\t1\t\n' >build/accounts.txt
is_hers "Beside another game"
grep -q "another game" "$data"/localserver.*/accounts.txt || fail "The other game is lost."

# Two at once: one builds and plays, the other waits for it and says why it goes.
project twice
mkfifo "$root/until"
sed -i '3s|.*|read -r <"$root/until"|' galvory
for each in 1 2; do ./play >"$root/output$each" 2>&1 & done
! wait -n || fail "Two play the same game: $(cat "$root"/output?)"
[ "$(cat "$root"/output? | grep -c "The game is open already.")" = 1 ] || fail "No word of the open game: $(cat "$root"/output?)"
exec 7<>"$root/until"
echo >&7
wait -n || fail "The second start has ended the first: $(cat "$root"/output?)"

# What can't be written is named, unless the player has locked it herself. As root everything can be.
project locked
mkdir build
chmod a-w build
chmod a+x "$root"
player=()
[ "$(id -u)" != 0 ] || player=(setpriv --reuid=65534 --regid=65534 --clear-groups)
mkdir -m a=rwx "$root/open"
"${player[@]}" bash -c '. scripts/build.sh; mkdir "$0"; touch "$0/notes"; chmod a-w "$0/notes"; need_folder "$0"' "$root/open/hers"
! "${player[@]}" ./play >"$root/output" 2>&1 || fail "It plays where it can't write."
grep -q "^$root/locked/build can't be written" "$root/output" || fail "No word of the folder: $(cat "$root/output")"
